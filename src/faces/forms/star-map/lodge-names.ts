/*
 * Gives the 28 lodge signs in the same order in both scripts, so one lodge index fits either.
 */
import type { AppLanguage } from '#l10n/app-language.ts';

/** From 角 eastwards. */
export const lodgeNames = {
  simplified: [...'角亢氐房心尾箕斗牛女虚危室壁奎娄胃昴毕觜参井鬼柳星张翼轸'],
  traditional: [...'角亢氐房心尾箕斗牛女虛危室壁奎婁胃昴畢觜參井鬼柳星張翼軫'],
} as const;

export const lodgeNamesFor = (language: AppLanguage): readonly string[] =>
  language === 'zhHant' ? lodgeNames.traditional : lodgeNames.simplified;
