/*
 * Pins down the rules that depend on a text's language: which way it runs, how far its letters are
 * spread and which faces it gets. The style functions are called directly and their plain objects
 * compared, so nothing has to be rendered.
 */
import { describe, expect, it } from 'vitest';
import { fontFallbackFor, fontFallbackInRegion } from './font-fallback.ts';
import { appTextStyle, serifTextStyle, uiLetterSpacing, withUiFontFamily } from './styles.ts';
import { isRightToLeftText } from './text-direction.ts';

const black = 0xff000000;

describe('writing direction', () => {
  // Turned words must make up more than 0.4 of those counted: two of five is exactly 0.4 and stays
  // left to right, four of five turns. Digits count for neither side. The last row begins with the
  // mark, which decides before any counting.
  it.each([
    ['اليوم هو يوم جيد', true],
    ['اقرأ كتاب التغيرات في Tessavel', true],
    ['كتاب جيد is a book', false],
    ['1234', false],
    ['', false],
    ['乾为天', false],
    ['\u200f\u2068Ho Chi Minh City\u2069 · \u206810.8° شمالًا\u2069', true],
  ])('%s', (text, turned) => expect(isRightToLeftText(text)).toBe(turned));
});

describe('letter spacing', () => {
  it('never spreads Latin letters as Chinese ones are spread', () => {
    expect(appTextStyle(black, { language: 'en', letterSpacing: 4 }).letterSpacing).toBe(0);
    expect(appTextStyle(black, { letterSpacing: 4 }).letterSpacing).toBe(4);
  });

  // The cap is 0.02 of the size: 0.4 at 20, while at 30 it would be 0.6, so the default of 0.5
  // stays.
  it.each([
    ['en', 20, 'Lora', 0.4],
    ['en', 30, 'Lora', 0.5],
    ['th', 20, 'Lora', 0],
    ['ja', 20, 'LXGW WenKai', 0.5],
  ] as const)('%s at %i reads in %s', (language, size, family, letterSpacing) => {
    expect(serifTextStyle(black, { language, size })).toMatchObject({ family, letterSpacing });
  });

  it.each([
    ['zhHans', 13, 0.08, 1.04],
    ['en', 13, 0.08, 0.26],
    ['ko', 13, 0.08, 0],
  ] as const)('%s takes its share of the size', (language, size, em, pixels) => {
    // Compared loosely, since products such as 13 × 0.02 needn't be exact in floating point.
    expect(uiLetterSpacing(language, size, em)).toBeCloseTo(pixels);
  });
});

describe('faces', () => {
  it('gives Hong Kong and Macau their own forms', () => {
    expect(fontFallbackInRegion('zhHant', 'MO')[0]).toBe('PingFang HK');
    expect(fontFallbackInRegion('zhHant', undefined)[0]).toBe('PingFang TC');
  });

  // A browser takes the first family that has the letter, so the generic one must stand before the
  // Chinese face.
  it('writes Latin letters in no Chinese face while the own ones are missing', () => {
    for (const language of ['fr', 'en', 'de', 'ru', 'vi'] as const) {
      const families = fontFallbackFor(language);
      expect(families.indexOf('sans-serif')).toBeLessThan(families.indexOf('PingFang SC'));
    }
  });

  it('sets Arabic joined, in its own face', () => {
    const style = appTextStyle(black, { language: 'ar', letterSpacing: 2 });
    expect(style).toMatchObject({ family: 'Noto Sans Arabic', letterSpacing: 0, wordSpacing: 0 });
    expect(fontFallbackFor('ar').filter((name) => name === 'Noto Sans Arabic')).toHaveLength(1);
  });

  it('leaves Chinese styles as they are', () => {
    const style = { family: 'LXGW WenKai', letterSpacing: 3 };
    // `toBe` asks for the same object, not an equal copy.
    expect(withUiFontFamily(style, 'zhHant')).toBe(style);
    expect(withUiFontFamily(style, 'en')).toMatchObject({ family: 'Lora', letterSpacing: 0 });
  });
});
