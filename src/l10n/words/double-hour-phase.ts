/*
 * Looks up a word for the phase of a double-hour, first by language and then by phase.
 */
import type { ShichenPhase } from '#calendar/double-hours.ts';
import type { AppLanguage } from '../app-language.ts';

type PhaseWords = Readonly<Record<ShichenPhase, string>>;

const traditional: PhaseWords = { early: '未半', past: '過半', ending: '將盡' };

/**
 * Languages that aren't listed, Traditional Chinese among them, fall back to the traditional
 * words.
 */
const ownWords: Partial<Record<AppLanguage, PhaseWords>> = {
  zhHans: { early: '未半', past: '过半', ending: '将尽' },
  ja: { early: '前半', past: '後半', ending: '終わり' },
};

/** How far a double-hour has run, for readers of Chinese characters. */
export const doubleHourPhaseWord = (language: AppLanguage, phase: ShichenPhase): string =>
  (ownWords[language] ?? traditional)[phase];
