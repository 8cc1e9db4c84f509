import type { AppLanguage } from '../app-language.ts';
import { chineseNumeral } from './chinese-numeral.ts';

interface CardWords {
  /** What a card is called behind its number. */
  readonly card: string;
  readonly question: string;
  /** Stands behind the hour at which somebody sets out. */
  readonly departure: string;
}

const simplified: CardWords = { card: '签', question: '问', departure: '启程' };

/** Cards are Chinese in every language; these readers have signs of their own for it. */
const ownWords: Partial<Record<AppLanguage, CardWords>> = {
  zhHant: { card: '籤', question: '問', departure: '啟程' },
  ja: { card: '箋', question: '問', departure: '' },
};

export const cardWordsFor = (language: AppLanguage): CardWords => ownWords[language] ?? simplified;

/** 第四十四签 */
export const cardOrdinal = (language: AppLanguage, number: number): string =>
  `第${chineseNumeral(number)}${cardWordsFor(language).card}`;
