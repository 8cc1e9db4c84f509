import type { ShichenPhase } from '#calendar/double-hours.ts';
import type { AppLanguage } from '../app-language.ts';

const simplified = { early: '未半', past: '过半', ending: '将尽' };
const traditional = { early: '未半', past: '過半', ending: '將盡' };

/** How far a double-hour has run, for readers of Chinese characters. */
export const doubleHourPhaseWord = (language: AppLanguage, phase: ShichenPhase): string =>
  (language === 'zhHans' ? simplified : traditional)[phase];
