/*
 * Puts into one line where somebody faced when a sign was cast. The direction comes from the
 * chosen trigram or else from the compass reading, and the presence of that reading decides
 * between a plain direction name and the longer form with degrees and kind of north.
 */
import { floorMod } from '#base/numbers.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { type TrigramEntry, trigramByName, trigramByNumber } from '#signs/tables/trigrams.ts';
import { shortTrigramDirection, trigramDirection } from '#signs/words/trigram-texts.ts';

type Faced = Pick<SignResult, 'input' | 'facing'>;

const northOf = { true_north: 'compassTrueNorth', magnetic_north: 'compassMagneticNorth' } as const;

const isKnownNorth = (reference: string): reference is keyof typeof northOf =>
  Object.hasOwn(northOf, reference);

/** What was chosen counts; the compass only knows where the phone pointed. */
function directionOf({ input, facing }: Faced): TrigramEntry | undefined {
  // Zero or less means that nothing was chosen, and the compass decides.
  if (input.directionTrigram > 0) return trigramByNumber(input.directionTrigram);
  return facing?.bafang ? trigramByName(facing.bafang) : undefined;
}

/** Where somebody looked: "North", or with a compass "N · 359° · True north". */
export function facingText(text: Text, sign: Faced): string {
  const { input, facing } = sign;
  const direction = directionOf(sign);
  if (!facing) return direction ? trigramDirection(text, direction) : text('notRecordedLabel');
  // The reading's own reference wins over the one kept with the input. An empty or unlisted
  // reference adds no north label.
  const reference = facing.reference ?? input.facingReference ?? '';
  return joinTexts(text, [
    direction && shortTrigramDirection(text, direction),
    `${floorMod(Math.round(facing.degrees), 360)}°`,
    isKnownNorth(reference) && text(northOf[reference]),
  ]);
}
