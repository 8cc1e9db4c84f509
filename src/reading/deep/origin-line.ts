/*
 * Maps a sign's rule, method and layer to the message that names its origin. Signs under other
 * rules get undefined, which callers can use to tell the two kinds apart.
 */
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

type Origin = Pick<SignResult, 'input' | 'layer'>;

function originKey({ input, layer }: Origin): FixedMessageKey | undefined {
  if (input.rule === 'daily-seed/2') return 'castLabelDailyWithYou';
  if (input.rule !== 'now/1') return undefined;
  // Comes before the layer: a text sign gets the question label whatever its layer.
  if (input.methodKind === 'text') return 'castLabelQuestionWithYou';
  if (layer === 2) return 'castLabelMomentWithYouQuestion';
  return layer === 1 ? 'castLabelMomentWithYouNatal' : 'castLabelMomentWithYouDial';
}

/** What a personal sign was drawn from; none for the others. */
export function localizedOriginLine(text: Text, sign: Origin): string | undefined {
  const key = originKey(sign);
  return key && text(key);
}
