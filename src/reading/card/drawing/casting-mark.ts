/*
 * Finds the words for how a sign was drawn, as a short mark and as a sentence. castingMarkOf knows
 * two rules; a sign with another one gets the label kept for its method, or no mark. For the known
 * rules the natal star is settled first, because marksOf needs to know whether there is one before
 * it picks the pair of message keys, and the star then joins the sentence.
 */
import { nineStarName } from '#calendar/nine-stars.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { localizedNineStarLabel } from '#l10n/words/calendar-names.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';

/** How a sign was drawn, in a few words. */
export interface CastingMark {
  readonly mark: string;
  /** Named after the mark, in gold. */
  readonly natalStar?: string | undefined;
  /** The same as a sentence, for those who hear it. */
  readonly line: string;
}

type MarkKeys = readonly [mark: FixedMessageKey, phrase: FixedMessageKey];

const marks = {
  daily: ['castLabelDailyWithYou', 'castLabelDailyWithYouPlain'],
  question: ['castLabelQuestionWithYou', 'castLabelQuestionWithYouPlain'],
  momentWithQuestion: [
    'castLabelMomentWithYouQuestionDotted',
    'castLabelMomentWithYouQuestionPlain',
  ],
  moment: ['castLabelMomentWithYou', 'castLabelMomentWithYouPlain'],
} as const satisfies Record<string, MarkKeys>;

export function natalStarNameOf({ input }: Pick<SignResult, 'input'>): string | undefined {
  const { natalStar = 0 } = input;
  // Missing counts as 0 and gets no name; whole numbers from 1 to 9 do.
  return natalStar > 0 && natalStar < 10 ? nineStarName(natalStar) : undefined;
}

function marksOf({ input, layer }: SignResult, star: string | undefined): MarkKeys {
  // Tested before the method, so a daily sign stays daily even if its methodKind is `text`.
  if (input.rule === 'daily-seed/2') return marks.daily;
  if (input.methodKind === 'text') return marks.question;
  // `star` is also undefined when it is merely hidden, so showNatal can switch a sign of layer 2
  // between these two.
  return star === undefined && layer === 2 ? marks.momentWithQuestion : marks.moment;
}

/** None for a method that this version doesn't know. */
export function castingMarkOf(
  text: Text,
  sign: SignResult,
  { showNatal }: { readonly showNatal: boolean },
): CastingMark | undefined {
  const { rule, methodKind } = sign.input;
  if (rule !== 'now/1' && rule !== 'daily-seed/2') {
    const label = keptMethodLabel(text, methodKind);
    if (!label) return undefined;
    return { mark: label, line: text('castMethodLine', { methodName: label }) };
  }
  const starName = showNatal ? natalStarNameOf(sign) : undefined;
  const [mark, phrase] = marksOf(sign, starName);
  if (!starName)
    return { mark: text(mark), line: text('castMethodLine', { methodName: text(phrase) }) };
  const natalStar = localizedNineStarLabel(text, starName);
  const line = text('castMethodSummary', { method: text(phrase), natal: natalStar });
  return { mark: text(mark), natalStar, line };
}
