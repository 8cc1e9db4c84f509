import type { CaptionKind } from '#l10n/words/date-captions.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';

const yearKinds: readonly CaptionKind[] = ['y', 'yu', 'c', 'gz'];
const isBetween = (text: string): boolean => /^[\s·,.\-/]*$/.test(text);

/** A date of the dial for a picture: without the exact time and, if that is nobody's business, the year. */
export function dateLine(
  { captions }: Pick<BirthDialFrame, 'captions'>,
  place: 0 | 1,
  { hidesYear }: { readonly hidesYear: boolean },
): string {
  const hidden: readonly CaptionKind[] = hidesYear ? ['hx', ...yearKinds] : ['hx'];
  const shown = captions[place].items
    .filter(({ segment }) => !hidden.includes(segment.kind))
    .map(({ segment: { text, withoutYear = text } }) => (hidesYear ? withoutYear : text));
  const first = shown.findIndex((text) => !isBetween(text));
  const last = shown.findLastIndex((text) => !isBetween(text));
  return shown.slice(Math.max(0, first), last + 1).join('');
}
