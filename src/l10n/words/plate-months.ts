/*
 * Gives the short name of a lunar month for the plate. Languages with an entry in the table format
 * the number themselves, and the others fall through to the general lunar month name. Each
 * formatter also has to mark a leap month, since it shares its number with the month before it.
 */
import type { AppLanguage } from '../app-language.ts';
import { lunarMonthNameForLanguage } from './lunar-dates.ts';

type MonthWord = (month: number, isLeap: boolean) => string;

/** Where the plate speaks another language, it has only little room for it. */
const monthWords: Partial<Record<AppLanguage, MonthWord>> = {
  // Month 2 is "Month 2", its leap month "Leap month 2".
  en: (month, isLeap) => `${isLeap ? 'Leap month' : 'Month'} ${month}`,
  ko: (month, isLeap) => `${isLeap ? '윤' : ''}${month}월`,
  th: (month, isLeap) => `เดือน ${month}${isLeap ? ' (อธิกมาส)' : ''}`,
  fr: (month, isLeap) => `${isLeap ? 'Mois intercalaire' : 'Mois'} ${month}`,
  nl: (month, isLeap) => `${isLeap ? 'Schrikkelmaand' : 'Maand'} ${month}`,
  ptBR: (month, isLeap) => `${isLeap ? 'Mês intercalar' : 'Mês'} ${month}`,
  de: (month, isLeap) => `${isLeap ? 'Schaltmonat' : 'Monat'} ${month}`,
  // The leap mark goes between noun and number: "Tháng nhuận 2".
  vi: (month, isLeap) => `Tháng ${isLeap ? 'nhuận ' : ''}${month}`,
  es: (month, isLeap) => `${isLeap ? 'Mes intercalar' : 'Mes'} ${month}`,
  ar: (month, isLeap) => `شهر ${isLeap ? 'كبيس ' : ''}${month}`,
  hi: (month, isLeap) => `${isLeap ? 'अधिक ' : ''}चंद्र मास ${month}`,
  id: (month, isLeap) => `Bulan ${isLeap ? 'sisipan ' : ''}${month}`,
  tr: (month, isLeap) => `${month}. ay${isLeap ? ' (artık)' : ''}`,
  // An ordinary month is the bare number, "2"; a leap one is "Доп. 2".
  ru: (month, isLeap) => `${isLeap ? 'Доп. ' : ''}${month}`,
  it: (month, isLeap) => `${month}° mese${isLeap ? ' intercalare' : ''}`,
};

/** A lunar month as it stands on the plate. */
export const plateMonthName = (language: AppLanguage, month: number, isLeapMonth: boolean) =>
  monthWords[language]?.(month, isLeapMonth) ??
  lunarMonthNameForLanguage({ month, isLeapMonth }, language);
