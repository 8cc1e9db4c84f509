/*
 * Turns the angles of the plate's rings into what they stand for, and that into words.
 * dialReadingAt gives the numbers, dialReadingTexts names the hour and hexagram, and
 * spokenDialReading adds the moving line and joins it all for screen readers.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { doubleHourOfBranch, languageOfText } from '#l10n/words/calendar-names.ts';
import { hexagramForLines, linesOfTrigrams } from '#signs/tables/hexagram-lines.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { hexagramFullName } from '#signs/tables/hexagram-names.ts';
import { linePlaceName } from '#signs/words/line-title.ts';
import type { DialRingRadians } from '../../painters/ring-radians.ts';
import type { DialValues } from './cast-dial.ts';
import { dialInputsFromReading, dialSlotIndex, readRings } from './dial-values.ts';

/** What the plate would cast as it stands, and the branch under its pointer. */
export interface DialReading extends DialValues {
  readonly slot: number;
}

/**
 * With all rings at 0 this gives upper 1, lower 6, moving 6 and slot 0. The slot comes from the
 * branches ring, which has no part in the other three.
 */
export const dialReadingAt = (ringRadians: DialRingRadians): DialReading => ({
  ...dialInputsFromReading(readRings(ringRadians)),
  slot: dialSlotIndex(ringRadians),
});

/**
 * Leaves out the moving line, so a caller that needs it must take it from the reading itself.
 */
export function dialReadingTexts(text: Text, { upper, lower, slot }: DialReading) {
  const hexagram = hexagramForLines(linesOfTrigrams(upper, lower));
  return {
    hour: doubleHourOfBranch(text, slot),
    hexagram: hexagramFullName(contentLanguageOf(languageOfText(text)), hexagram),
    spokenHexagram: hexagramShortTitle(text, hexagram),
  };
}

/** The same in one line, for who can't see which line is marked. */
export function spokenDialReading(text: Text, reading: DialReading): string {
  const { hour, spokenHexagram } = dialReadingTexts(text, reading);
  const line = linePlaceName(text, reading.moving);
  return joinTexts(text, [hour, spokenHexagram, text('cardChangingLine', { line })]);
}
