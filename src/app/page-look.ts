import { useEffect, useLayoutEffect } from 'react';
import { type AppLanguage, appLanguageForLocale } from '#l10n/app-language.ts';
import { localeParts } from '#l10n/locale-tag.ts';
import { useLanguageTag } from '#l10n/use-text.tsx';
import { afterStart } from '#platform/spare-time.ts';
import { browserWindow } from '#platform/window.ts';
import type { Appearance } from '#services/appearance.ts';
import { cssColor } from '#ui/color/color.ts';
import { applySkin } from '#ui/skin/skin-css.ts';
import { statusBarTint } from '#ui/skin/status-bar.ts';
import { loadAppFonts } from '#ui/text/app-fonts.ts';
import { deviceLacksHanLetters, tryHanLetters } from '#ui/text/han-letters.ts';
import { applyPageFont } from '#ui/text/page-font.ts';
import { useValue } from '#ui/use-value.ts';
import { startupInks } from './startup/startup-inks.ts';

const latestFontsMs = 5000;

/** As windows and the list of open apps show it. */
const titleIn = (language: AppLanguage): string =>
  language === 'it' || language === 'ar' ? 'Tessavel' : '霁川 · Tessavel';

/** Keeps the whole page, and the phone's status bar above it, in the user's skin and letters. */
export function usePageLook({ skin, bodyFont }: Appearance): void {
  const font = useValue(bodyFont);
  const languageTag = useLanguageTag();
  const lacksHanLetters = useValue(deviceLacksHanLetters);

  useLayoutEffect(() => {
    const statusBar = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
    const paint = () => {
      const page = document.documentElement;
      applySkin(page, skin.value);
      // The boot screen comes back where another tab takes the app over.
      for (const [name, ink] of Object.entries(startupInks(skin.value)))
        page.style.setProperty(name, ink);
      if (statusBar) statusBar.content = cssColor(statusBarTint.value ?? skin.value.paper);
    };
    paint();
    const stops = [
      skin.listen(paint),
      statusBarTint.listen(paint),
      browserWindow.highContrast.listen(paint),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [skin]);

  useLayoutEffect(() => {
    const { region } = localeParts(languageTag);
    const language = appLanguageForLocale(languageTag);
    document.title = titleIn(language);
    applyPageFont(document.documentElement, { font, language, region, lacksHanLetters });
  }, [font, languageTag, lacksHanLetters]);

  // Thousands of faces take the page long to know, and the first screen is not to wait for that.
  useEffect(() => {
    afterStart(loadAppFonts);
    afterStart(tryHanLetters);
    // A busy phone may have no spare time for long.
    const timer = setTimeout(loadAppFonts, latestFontsMs);
    return () => clearTimeout(timer);
  }, []);
}
