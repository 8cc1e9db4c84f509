import { joinTexts } from '#l10n/join-texts.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { showToast } from '#ui/sheets/toast.ts';

/** Says which signs are back on the shelf, although somebody had washed them away. */
export function showSignsReturnedToast(signs: readonly SignResult[]): void {
  showToast((text) => {
    const names = signs.map((sign) => signListTitle(text, sign));
    return text('cardBackAgain', { cardNames: joinTexts(text, names) });
  });
}
