/** Characters that a carved seal sets one below the other: kana, Chinese characters, Hangul. */
export const sealGlyphPattern =
  /[\u3040-\u30ff\u3400-\u4dbf\u4e00-\u9fff\uac00-\ud7af\uf900-\ufaff]|[\u{20000}-\u{3134f}]/u;

export const hasSealGlyph = (text: string): boolean => sealGlyphPattern.test(text);
