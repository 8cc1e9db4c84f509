import type { AppLanguage } from '#l10n/app-language.ts';
import { fontsArrived } from './app-fonts.ts';
import { type BodyFont, bodyFontFamilies } from './body-font.ts';
import { arabicFamily, fontFallbackInRegion } from './font-fallback.ts';
import { familyList, plainFamilies } from './text-style.ts';

interface PageFont {
  readonly font: BodyFont;
  readonly language: AppLanguage;
  readonly region?: string | undefined;
  /** Of the device. */
  readonly lacksHanLetters: boolean;
}

/**
 * The face of all plain text, on the page and on every canvas: the one chosen by the user, or the
 * one that the script needs.
 */
export function applyPageFont(
  element: HTMLElement,
  { font, language, region, lacksHanLetters }: PageFont,
): void {
  const family = language === 'ar' ? arabicFamily : bodyFontFamilies[font];
  const fallback = fontFallbackInRegion(language, region);
  const last = lacksHanLetters ? ['LXGW WenKai'] : [];
  const body = familyList([family]);
  const families = familyList([family, ...fallback, ...last]);
  element.style.setProperty('--body-font', body);
  element.style.setProperty('--body-families', families);
  if (families === plainFamilies.all) return;
  Object.assign(plainFamilies, { body, all: families });
  fontsArrived.notify();
}
