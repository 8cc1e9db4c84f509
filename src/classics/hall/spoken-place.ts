/*
 * Turns a place on a ring into the words announced when news arrives: the title of the volume,
 * then the name of what stands at the top.
 */
import { sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { volumeTitles } from '#services/atlas-args.ts';
import { localizedHexagramDisplayName } from '#signs/tables/hexagram-meanings.ts';
import { hexagramByNumber } from '#signs/tables/hexagrams.ts';
import type { HallPlace } from './hall-selection.ts';

/**
 * The same number is read differently by volume: as an index into the list of terms, starting at
 * zero, as an index of a pair, or as a hexagram's number. A value must therefore never be passed
 * on with another volume. A hexagram without a localized name falls back on the one in its table.
 */
function nameOf(text: Text, { volume, value }: HallPlace): string {
  if (volume === 'terms') return solarTermNameOf(text, solarTerms[value]!.name);
  if (volume === 'natal') return pillarName(text, sexagenaryPairOf(value));
  const hexagram = hexagramByNumber(value);
  return localizedHexagramDisplayName(text, hexagram) ?? hexagram.name;
}

/** The volume, and what stands at the top of its ring. */
export const spokenPlace = (text: Text, place: HallPlace): string =>
  joinTexts(text, [text(volumeTitles[place.volume]), nameOf(text, place)], ', ');
