/*
 * Connects the pickers for city, zone and time with the draft that they change. Each picker is
 * awaited, and its answer is written to the draft, which tells its listeners. The time sheet is
 * handed both other pickers, so that they can be opened from within it.
 */
import { showTimeZonePicker } from '#place/zones/time-zone-picker.tsx';
import { useServices } from '#services/use-services.ts';
import { useOneAtATime } from '#ui/use-one-at-a-time.ts';
import type { SceneClock } from '../dial/scene-clock.ts';
import type { NatalDraft } from '../natal-draft.ts';
import { showBirthTimeSheet } from './birth-time-sheet.tsx';
import { showNatalCitySearch } from './natal-city-search.tsx';
import { birthNoonMs } from './zone-texts.ts';

/** What opens over the edit page, and changes its birth. */
export function useBirthPlaceSheets(clock: SceneClock, draft: NatalDraft) {
  const { platform } = useServices();
  const doOne = useOneAtATime();

  async function pickCity(): Promise<void> {
    const { timezone, birthplace } = draft.fields;
    const result = await showNatalCitySearch({ zoneId: timezone, birthplace });
    // Three outcomes: a city sets the birthplace and its zone; a result without a city removes the
    // birthplace but leaves the zone as it is; no result changes nothing.
    if (result?.city) draft.setBirthCity(result.city);
    else if (result) draft.clearBirthplace();
  }

  async function pickZone(): Promise<void> {
    // The instant is noon UTC on the birth date, with January or the 1st in place of a month or
    // day not yet known.
    const zone = await showTimeZonePicker({
      instantMs: birthNoonMs(clock.dial.selection),
      selectedZoneId: draft.fields.timezone,
      deviceZone: platform.zone,
    });
    if (!zone) return;
    // Runs even if the zone picked is the one already set, in which case setTimeZone does nothing.
    clock.act((dial) => dial.touch());
    draft.setTimeZone(zone);
  }

  function openTimeSheet(): void {
    // Without a date on the dial the call is ignored.
    if (clock.dial.hasDate)
      void doOne(() => showBirthTimeSheet({ clock, draft, pickCity, pickZone }));
  }

  return { openTimeSheet, pickCity };
}
