/*
 * Tries out how a cast gets its place: first the place field with its notices, then the sheets for
 * time zones, cities and solar time. `PlaceNoticeSamples` holds a small panel, a place and a clock
 * offset, and reports its changes to a `PlaceChecks` object that feeds the notice.
 * `PlaceSheetSamples` opens sheets one at a time from buttons and shows their outcome in its note
 * or a toast. Both use the app's real location service, and solar time is switched in the real
 * settings.
 */
import { useEffect, useReducer, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import {
  PlaceChecks as Checks,
  type PlaceChecks,
  type PlacePanel,
} from '#place/location/place-notices.ts';
import {
  type ClockBasis,
  setTrueSolarTime,
  trueSolarTimeEnabled,
} from '#place/location/solar-observer.ts';
import { pickSolarPlace } from '#place/picker/pick-solar-place.ts';
import { noPlace, placeAfterPick } from '#place/picker/place-field.ts';
import { PlaceNotice } from '#place/picker/place-notice.tsx';
import { editPlaceField } from '#place/picker/place-picker.tsx';
import { showSolarPlaceSheet } from '#place/picker/solar-place-sheet.tsx';
import { UseLocationPrompt } from '#place/picker/use-location-prompt.tsx';
import { showTimeZonePicker } from '#place/zones/time-zone-picker.tsx';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { useListenable } from '#ui/use-value.ts';

/** The place row of a panel, with the notices that belong to it. */
export function PlaceNoticeSamples() {
  const text = useText();
  const { location, platform } = useServices();
  useListenable(location);
  // Starts without a place at 480 minutes, which is UTC+8.
  const [panel, setPanel] = useState<PlacePanel>({ place: noPlace, offsetMinutes: 480 });
  // The checks live longer than one render and ask for the panel when they need it. The ref is
  // rewritten at each render, so they get the current panel and not the one from the day they were
  // opened.
  const latest = useRef(panel);
  latest.current = panel;
  const [checks, setChecks] = useState<PlaceChecks>();

  // One checks object per location service, disposed of when the service changes or the page goes.
  // It is also kept in state, because the notice can be drawn only after it exists.
  useEffect(() => {
    const opened = new Checks({ service: location, panel: () => latest.current });
    setChecks(opened);
    void opened.startPlaceChecks();
    return () => opened.dispose();
  }, [location]);
  // Has no dependency list on purpose of its effect: it runs after every render, so changes of the
  // place, of the offset and of the location service are all passed on.
  useEffect(() => {
    if (checks) void checks.onPanelUpdated();
  });

  // On a device that is itself at UTC+8 this equals 480, and both options then carry the same
  // value.
  const deviceOffset = platform.zone.offsetMinutesAt(platform.clock.now());
  const edit = async () => {
    const place = await editPlaceField(latest.current.place, location);
    // Merges into the panel as it is when the picker closes, so an offset changed in the meantime
    // is kept.
    setPanel((before) => ({ ...before, place }));
  };
  return (
    <Samples title="Place of a cast" note={`Permission: ${location.permissionStatus}`}>
      <UseLocationPrompt
        service={location}
        onPicked={(result) => setPanel({ ...panel, place: placeAfterPick(result) })}
      >
        <SampleButton onTap={edit}>{panel.place.label || text('placeSetLocation')}</SampleButton>
      </UseLocationPrompt>
      <label>
        Clock{' '}
        <select
          value={panel.offsetMinutes}
          onChange={(event) => setPanel({ ...panel, offsetMinutes: Number(event.target.value) })}
        >
          <option value={480}>UTC+8</option>
          <option value={deviceOffset}>as the device</option>
        </select>
      </label>
      {checks && <PlaceNotice checks={checks} />}
    </Samples>
  );
}

/**
 * Months count from 0 in `Date.UTC`, so 0 is January and 6 is July. Half a year apart, the two
 * show daylight saving: New York is at UTC−5 in the first and UTC−4 in the second.
 */
const january = Date.UTC(2026, 0, 15, 12);
const july = Date.UTC(2026, 6, 15, 12);

export function PlaceSheetSamples() {
  const { location, settings, platform } = useServices();
  const [zone, setZone] = useState('Asia/Shanghai');
  // Draws the page again after a solar sheet has closed, for changes that no state here records.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useListenable(settings.settingsRevision);

  const chooseZone = async (instantMs: number) => {
    const deviceZone = platform.zone;
    const id = await showTimeZonePicker({ instantMs, selectedZoneId: zone, deviceZone });
    // Without an id from the picker the former zone stays.
    if (id) setZone(id);
  };
  // The delta is in seconds: −7890 stands for 2 hours, 11 minutes and 30 seconds behind the clock.
  // Samples that leave it out cast a reading without a solar shift.
  const openSolar = async (basis: ClockBasis, solarDeltaSeconds?: number) => {
    const reading = castingRequest({ instantMs: january, solarDeltaSeconds });
    const hasChanged = await showSolarPlaceSheet({ service: location, basis, reading });
    showToast(hasChanged ? 'Changed' : 'Nothing changed');
    redraw();
  };
  // Read from the settings at each render; listening to `settingsRevision` above is what keeps the
  // note and the button's label in step with them.
  const isSolar = trueSolarTimeEnabled(settings);
  return (
    <Samples title="Sheets" note={`Time zone: ${zone}. Solar time is ${isSolar ? 'on' : 'off'}.`}>
      <SampleButton onTap={() => chooseZone(january)}>Time zone in January</SampleButton>
      <SampleButton onTap={() => chooseZone(july)}>Time zone in July</SampleButton>
      <SampleButton onTap={() => pickSolarPlace(location, 'other')}>City only</SampleButton>
      <SampleButton onTap={() => openSolar({ kind: 'clock' })}>Solar place</SampleButton>
      <SampleButton
        onTap={() =>
          openSolar({ kind: 'known', placeLabel: 'Ürümqi', source: 'city', cityId: 1529102 })
        }
      >
        Solar place, known
      </SampleButton>
      <SampleButton
        onTap={() => openSolar({ kind: 'solar', placeLabel: 'Ürümqi', source: 'city' }, -7890)}
      >
        Solar place of a solar reading
      </SampleButton>
      <SampleButton onTap={() => setTrueSolarTime(settings, !isSolar)}>
        {isSolar ? 'Turn solar time off' : 'Turn solar time on'}
      </SampleButton>
    </Samples>
  );
}
