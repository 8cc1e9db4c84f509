/*
 * Shows a sheet in which a time zone is searched for and chosen. The zones of the name table are
 * given their offsets at one instant, the typed query filters them, and what is left becomes rows.
 * Tapping a row closes the layer with the id of its zone, and that id is what the promise from
 * `showTimeZonePicker` gives.
 */
import { useMemo, useState } from 'react';
import { canonicalZoneId } from '#calendar/time-zones.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import { useText } from '#l10n/use-text.tsx';
import { formatUtcOffsetMinutes, timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { zoneNameTable } from '#l10n/words/zone-name-table.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { PickerSheet } from '../picker/picker-sheet.tsx';
import { SearchList, SearchRowText } from '../picker/search-list.tsx';
import styles from './time-zone-picker.module.css';
import { zoneMatcher } from './zone-search.ts';

export interface TimeZonePickerOptions {
  /** The offsets shown are those in force at this instant. */
  readonly instantMs: number;
  /**
   * Needn't be in canonical form; it is brought into that before it is compared.
   */
  readonly selectedZoneId: string;
  readonly deviceZone: DeviceZone;
}

function TimeZonePicker({ instantMs, selectedZoneId, deviceZone }: TimeZonePickerOptions) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const [query, setQuery] = useState('');
  // The offsets don't depend on the query, so typing only filters a finished list. A `deviceZone`
  // that is a new object on each render would have them all worked out again each time.
  const zones = useMemo(
    () =>
      zoneNameTable.map((entry) => ({
        ...entry,
        offsetMinutes: new ZoneClock(entry.id, deviceZone).offsetMinutesAt(instantMs),
      })),
    [instantMs, deviceZone],
  );
  // Rows are compared by their exact id, so another name for the same zone would leave the list
  // without a check mark.
  const selected = canonicalZoneId(selectedZoneId);
  // Blanks alone let every zone through, which is why no hit count is given for them below.
  const isMeant = zoneMatcher(query);
  // A typed offset is compared with the one in force at `instantMs`: `+1` finds London for an
  // instant in July, but not for one in January.
  const found = zones.filter(({ id, offsetMinutes }) => isMeant(id, offsetMinutes));
  const rows = found.map(({ id, english, offsetMinutes }) => {
    const isChosen = id === selected;
    const offset = formatUtcOffsetMinutes(offsetMinutes);
    return {
      key: id,
      isChosen,
      onTake: () => layer?.close(id),
      content: (
        <>
          <SearchRowText
            title={timeZoneLabel(text, id)}
            subtitle={`${english} (UTC${offset})`}
            isChosen={isChosen}
          />
          {isChosen && <Icon name="check" size={20} />}
        </>
      ),
    };
  });
  return (
    <PickerSheet
      height={0.75}
      bottomGap={18}
      header={
        <>
          <Pressable className={styles.close} style={type.plain(15)} onTap={() => layer?.dismiss()}>
            {text('closeAction')}
          </Pressable>
          <h2 className={styles.title} style={type.plain(17)}>
            {text('birthPlaceTimeZone')}
          </h2>
          <span className={styles.balance} />
        </>
      }
    >
      <SearchList
        hint={text('timeZoneInputHint')}
        query={query}
        onQuery={setQuery}
        rows={rows}
        hitCount={query.trim() === '' ? undefined : rows.length}
        note={rows.length === 0 ? text('timeZoneNoMatch') : undefined}
      />
    </PickerSheet>
  );
}

/** Gives the id of the chosen zone, or nothing when the sheet was closed without a choice. */
export const showTimeZonePicker = (options: TimeZonePickerOptions): Promise<string | undefined> =>
  pushSheetRoute<string>(<TimeZonePicker {...options} />, {
    screen: 'timezonePickerSheet',
    tall: true,
  });
