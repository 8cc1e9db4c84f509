import type { AppLanguage } from '#l10n/app-language.ts';
import { type BodyFont, bodyFontFamilies } from './body-font.ts';
import { arabicFamily, fontFallbackInRegion } from './font-fallback.ts';
import { familyList } from './text-style.ts';

/** The face of all plain text: the one chosen by the user, or the one that the script needs. */
export function applyPageFont(
  element: HTMLElement,
  font: BodyFont,
  language: AppLanguage,
  region?: string,
): void {
  const family = language === 'ar' ? arabicFamily : bodyFontFamilies[font];
  const families = familyList([family, ...fontFallbackInRegion(language, region)]);
  element.style.setProperty('--body-font', familyList([family]));
  element.style.setProperty('--body-families', families);
}
