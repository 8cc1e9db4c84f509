import type { AppLanguage } from '../app-language.ts';
import { readsHan } from '../language-traits.ts';
import { lunarMonthNameForLanguage } from './lunar-dates.ts';

type MonthWord = (month: number, isLeap: boolean) => string;

/** Where the plate speaks another language, it has only little room for it. */
const monthWords: Partial<Record<AppLanguage, MonthWord>> = {
  de: (month, isLeap) => `${isLeap ? 'Schaltmonat' : 'Monat'} ${month}`,
  vi: (month, isLeap) => `Tháng ${isLeap ? 'nhuận ' : ''}${month}`,
  es: (month, isLeap) => `${isLeap ? 'Mes intercalar' : 'Mes'} ${month}`,
  ar: (month, isLeap) => `شهر ${isLeap ? 'كبيس ' : ''}${month}`,
  hi: (month, isLeap) => `${isLeap ? 'अधिक ' : ''}चंद्र मास ${month}`,
  id: (month, isLeap) => `Bulan ${isLeap ? 'sisipan ' : ''}${month}`,
  tr: (month, isLeap) => `${month}. ay${isLeap ? ' (artık)' : ''}`,
  ru: (month, isLeap) => `${isLeap ? 'Доп. ' : ''}${month}`,
  it: (month, isLeap) => `${month}° mese${isLeap ? ' intercalare' : ''}`,
};

/** A lunar month as it stands on the plate; in most languages by its Chinese name. */
export const plateMonthName = (language: AppLanguage, month: number, isLeapMonth: boolean) =>
  monthWords[language]?.(month, isLeapMonth) ??
  lunarMonthNameForLanguage({ month, isLeapMonth }, readsHan(language) ? language : 'zhHans');
