import type { AppLanguage } from '#l10n/app-language.ts';
import { loadLetters } from '#ui/text/app-fonts.ts';
import { displayTextStyle } from '#ui/text/styles.ts';

/** With those of hexagrams' names in pinyin. */
const letters = 'aǎǐǒǔ';

/**
 * Fetches the faces that only cards are written in. Coming with the first one, they would have it
 * set anew while it flies in.
 */
export async function loadCardLetters(language: AppLanguage): Promise<void> {
  const { family } = displayTextStyle(0, { language });
  if (family) await Promise.all([400, 700].map((weight) => loadLetters(letters, [family], weight)));
}
