import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';

/** Sets parts of one line apart. */
export const dotted = (text: Text, ...parts: readonly string[]): string => joinTexts(text, parts);
