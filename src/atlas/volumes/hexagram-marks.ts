import type { ReadingTallies } from '#days/reading-tallies.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { localizedHexagramDisplayName } from '#signs/tables/hexagram-meanings.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import type { HexagramMeeting } from '../rings/hexagram-circle-painter.ts';

/** What a list of hexagrams shows of each besides its name. */
export interface HexagramMarks {
  readonly chosen: number;
  readonly met: ReadonlyMap<number, HexagramMeeting>;
  /** All others turn pale. */
  readonly highlighted: ReadonlySet<number> | undefined;
  readonly todays: number | undefined;
  readonly own: number | undefined;
}

export const isPale = ({ highlighted }: HexagramMarks, number: number): boolean =>
  highlighted !== undefined && !highlighted.has(number);

/** Whether a hexagram began a sign, or only came out of one. */
export const meetingsIn = ({ hexagrams }: ReadingTallies): ReadonlyMap<number, HexagramMeeting> =>
  new Map([...hexagrams].map(([number, { count }]) => [number, count > 0 ? 'sign' : 'changed']));

/** Name, number and all that the marks around it say. */
export function spokenHexagram(text: Text, hexagram: HexagramEntry, marks: HexagramMarks): string {
  const { number, name } = hexagram;
  return joinTexts(
    text,
    [
      localizedHexagramDisplayName(text, hexagram) ?? name,
      text('hexagramOrdinalLabel', { numeralText: chineseNumeral(number), number }),
      marks.met.has(number) && text('atlasFilterEncountered'),
      number === marks.todays && text('complicationSignTitle'),
      number === marks.own && text('atlasYourNatalHexagram'),
    ],
    ', ',
  );
}
