/*
 * Picks the wording of a suggested action for the reader's language and fills its placeholders
 * from the companion and place in the sign's input. The action's own text is returned untouched
 * for zhHans, and also when the library yields no wording at all.
 */
import { type AppLanguage, appLanguageTag } from '#l10n/app-language.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { fillActionPlaceholders } from '#l10n/words/action-placeholders.ts';
import { shownPlace } from '#l10n/words/example-places.ts';
import type { ActionLibrary } from '#signs/engine/content-libraries.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SuggestedAction } from '#signs/engine/suggested-actions.ts';

/** An action of a sign in the reader's language, else in English, else in Chinese. */
export function localizedPromptText(
  language: AppLanguage,
  { id, text }: Pick<SuggestedAction, 'id' | 'text'>,
  { input }: Pick<SignResult, 'input'>,
  library?: ActionLibrary,
): string {
  if (language === 'zhHans') return text;
  const tag = appLanguageTag(language);
  const texts = library?.cardsById.get(id)?.text;
  // With `||` an empty translation counts as none and falls through to the next source.
  const own = library?.translations?.textOf(tag, id) || texts?.[tag] || texts?.en;
  if (!own) return text;
  const content = contentLanguageOf(language);
  return fillActionPlaceholders(content, own, input.companion, shownPlace(content, input.place));
}
