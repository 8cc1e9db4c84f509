import type { AppLanguage } from '#l10n/app-language.ts';
import { fontsArrived } from './app-fonts.ts';
import { type BodyFont, bodyFontFamilies } from './body-font.ts';
import { arabicFamily, fontFallbackInRegion } from './font-fallback.ts';
import { deviceHasHanLetters } from './han-letters.ts';
import { familyList, plainFamilies } from './text-style.ts';

/**
 * The face of all plain text, on the page and on every canvas: the one chosen by the user, or the
 * one that the script needs.
 */
export function applyPageFont(
  element: HTMLElement,
  font: BodyFont,
  language: AppLanguage,
  region?: string,
): void {
  const family = language === 'ar' ? arabicFamily : bodyFontFamilies[font];
  const fallback = fontFallbackInRegion(language, region);
  const last = deviceHasHanLetters() ? [] : ['LXGW WenKai'];
  const body = familyList([family]);
  const families = familyList([family, ...fallback, ...last]);
  element.style.setProperty('--body-font', body);
  element.style.setProperty('--body-families', families);
  if (families === plainFamilies.all) return;
  Object.assign(plainFamilies, { body, all: families });
  fontsArrived.notify();
}
