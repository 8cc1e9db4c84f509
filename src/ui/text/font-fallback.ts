import type { AppLanguage } from '#l10n/app-language.ts';
import { readsHan, traitsOf } from '#l10n/language-traits.ts';

type Families = readonly string[];

// biome-ignore format: each list in one piece
const simplifiedSans: Families =
  ['PingFang SC', 'Hiragino Sans GB', 'Noto Sans SC', 'Noto Sans CJK SC', 'sans-serif'];

/** Of phones and computers: in a Chinese face, ’ is as wide as a character. */
const latinSans: Families = ['Roboto', 'Helvetica Neue', 'Segoe UI', 'Noto Sans', 'sans-serif'];

// biome-ignore format: each list in one piece
export const latinSerifFallback: Families =
  ['Noto Sans Devanagari', 'LXGW WenKai', 'Noto Sans Thai', 'serif'];

// biome-ignore format: each list in one piece
export const cjkSerifFallback: Families = [
  'LXGW WenKai', 'Tessavel Classics Ext', 'Noto Sans Devanagari', 'LXGW WenKai Lite', 'Songti SC',
  'STSong', 'Noto Serif SC', 'Source Han Serif SC', 'Shippori Mincho', 'Yu Mincho',
  'Noto Sans Thai', 'Apple SD Gothic Neo', 'Noto Sans KR', 'Noto Sans CJK KR', 'serif',
];

// biome-ignore format: each list in one piece
export const brushScriptFallback: Families = [
  'Kaiti SC', 'STKaiti', 'Songti SC', 'Noto Sans Thai', 'Noto Sans Devanagari',
  'Apple SD Gothic Neo', 'Noto Sans KR', 'Noto Sans CJK KR', 'serif',
];

export const arabicFamily = 'Noto Sans Arabic';
export const arabicFallback: Families = [
  'LXGW WenKai',
  'Geeza Pro',
  'Noto Naskh Arabic',
  ...simplifiedSans,
];

const traditionalSans = (region: 'TC' | 'HK'): Families => [
  `PingFang ${region}`,
  `Noto Sans ${region}`,
  `Noto Sans CJK ${region}`,
  ...simplifiedSans,
];

// biome-ignore format: each list in one piece
const fallbacks: Partial<Record<AppLanguage, Families>> = {
  th: ['Noto Sans Thai', 'LXGW WenKai', 'Thonburi', 'sans-serif'],
  hi: ['Noto Sans Devanagari', 'LXGW WenKai', 'Kohinoor Devanagari', 'Noto Sans', 'sans-serif'],
  ar: [arabicFamily, ...arabicFallback],
  zhHant: traditionalSans('TC'),
  ko: ['Apple SD Gothic Neo', 'Malgun Gothic', 'Noto Sans KR', 'Noto Sans CJK KR', 'LXGW WenKai',
    'PingFang SC', 'sans-serif'],
  ja: ['Hiragino Sans', 'Hiragino Kaku Gothic ProN', 'Noto Sans JP', 'Noto Sans CJK JP',
    'PingFang SC', 'sans-serif'],
};

export const fontFallbackFor = (language: AppLanguage): Families =>
  fallbacks[language] ??
  (readsHan(language) ? simplifiedSans : [...latinSans, 'LXGW WenKai', ...simplifiedSans]);

/** Hong Kong and Macau write some Traditional characters in forms of their own. */
export function fontFallbackInRegion(language: AppLanguage, region: string | undefined): Families {
  if (traitsOf(language).script === 'traditional' && (region === 'HK' || region === 'MO'))
    return traditionalSans('HK');
  return fontFallbackFor(language);
}

export const isCjkLanguage = (language: AppLanguage): boolean =>
  readsHan(language) || traitsOf(language).script === 'korean';
