/*
 * Lets the user set the home time zone, the place, the hour at which a day begins, and whether
 * solar time is used. The page is drawn again when the preferences change, so the rows show what
 * is stored and keep no copy. Zone and place have pages of their own; the zone page can send the
 * user on to the place. Changes to the boundary and to solar time are logged only once they have
 * been kept.
 */
import { useEffect, useState } from 'react';
import { logSettingChange } from '#base/usage-log.ts';
import type { DayPolicy } from '#calendar/pillars.ts';
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { zoneSummary } from '#l10n/words/zone-labels.ts';
import {
  type ObserverPlace,
  observerPlace,
  observerPlaceRevision,
  resolveCurrentFix,
  setTrueSolarTime,
  solarObserverMode,
  trueSolarTimeEnabled,
} from '#place/location/solar-observer.ts';
import { pickSolarPlace } from '#place/picker/pick-solar-place.ts';
import { keepChange } from '#services/keep-change.ts';
import type { AppServices } from '#services/services.ts';
import { useHomeTimeZone } from '#services/use-home-time-zone.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useLayers } from '#ui/pages/layer-host.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { useIsThere } from '#ui/use-is-there.ts';
import { useListenable, useValue } from '#ui/use-value.ts';
import { TimeZonePage, type TimeZonePageAnswer } from './zones/time-zone-page.tsx';

/**
 * The rows appear in this order. The first member of each pair is also what gets stored and what
 * the test id ends with, so renaming it touches more than the label.
 */
const boundaries: readonly (readonly [policy: DayPolicy, label: FixedMessageKey])[] = [
  ['civil_00', 'dayBoundaryCivilMidnight'],
  ['zi_23', 'dayBoundaryZiHourStart'],
];

/** The rules by which every reading of the calendar goes. */
export function CalendarPage() {
  const text = useText();
  const layers = useLayers();
  const services = useServices();
  const { settings, platform, location } = services;
  useListenable(settings.preferences.changes);
  // Shared by the place row and the time zone page, so both name the place alike.
  const place = usePlaceSummary(text, services);

  const now = platform.clock.now();
  // Resolved for this moment, because a zone with summer time has a different offset in January
  // than in July.
  const homeZone = resolveZoneOffset(useHomeTimeZone(), now, platform.zone);
  const choosePlace = () => pickSolarPlace(location, 'profile');
  const chooseZone = async () => {
    const answer = await pushAppPage<TimeZonePageAnswer>(<TimeZonePage place={place} />, {
      screen: 'timezonePicker',
      stack: layers,
    });
    // The zone page has given its answer by now, so the picker is opened from here and not from
    // within it.
    if (answer === 'openLocation') await choosePlace();
  };
  const chooseBoundary = async (policy: DayPolicy) => {
    if (await keepChange(settings.putSetting('pillarDayPolicy', policy)))
      logSettingChange('day_boundary', policy);
  };

  return (
    <SettingsPage title={text('calendarTitle')}>
      <SettingsSection footer={text('dayBoundaryDailyNote')}>
        <SettingsNavRow
          title={text('homeTimeZoneTitle')}
          subtitle={zoneSummary(text, homeZone)}
          value={settings.storedHomeTimezone ? undefined : text('timeZoneMatchDevice')}
          chevron
          testId="calendar-home-zone"
          onTap={() => void chooseZone()}
        />
      </SettingsSection>
      <SettingsSection>
        <SettingsNavRow
          title={text('placeTitle')}
          value={place}
          chevron
          testId="calendar-place"
          onTap={() => void choosePlace()}
        />
      </SettingsSection>
      <RadioGroup label={text('dayBoundaryTitle')}>
        <SettingsSection header={text('dayBoundaryTitle')} footer={text('pillarDayHourNote')}>
          {boundaries.map(([policy, label]) => (
            <SettingsChoiceRow
              key={policy}
              testId={`day-boundary-${policy}`}
              title={text(label)}
              selected={settings.dayPolicy === policy}
              onTap={() => void chooseBoundary(policy)}
            />
          ))}
        </SettingsSection>
      </RadioGroup>
      <SolarTimeSection choosePlace={choosePlace} />
    </SettingsPage>
  );
}

/** Solar time needs a place: one is found or asked for before it is switched on. */
function SolarTimeSection({ choosePlace }: { readonly choosePlace: () => Promise<boolean> }) {
  const text = useText();
  const { settings, location } = useServices();
  const [isBusy, setBusy] = useState(false);
  const isThere = useIsThere();
  // A fix that fails counts the same as none: either way the user is asked for a place.
  const hasPlace = async () =>
    (await resolveCurrentFix(location).catch(() => undefined)) !== undefined;

  // Switching off goes straight to the setting. Switching on first looks for a fix; if there is
  // none, the picker is opened, and leaving it without a place returns with the setting untouched.
  // The scope is noted at the start, so that a change begun for one user is not written for
  // another.
  const change = async (isOn: boolean) => {
    if (isBusy) return;
    setBusy(true);
    const { scope } = settings;
    // A function and not a value, because it has to be asked anew after each wait: the page may be
    // gone or the scope another by then.
    const isWelcome = () => isThere.current && settings.scope === scope;
    try {
      // Nobody is asked for a place on a page to which he has gone on.
      if (isOn && !(await hasPlace()) && !(isWelcome() && (await choosePlace()))) return;
      // Asked again for every way that leads here, since finding a fix or choosing a place may
      // have taken long.
      if (!isWelcome()) return;
      if (await keepChange(setTrueSolarTime(settings, isOn)))
        logSettingChange('true_solar_time', isOn ? 'on' : 'off');
    } finally {
      // The early returns above pass through here too; otherwise the switch would stay busy.
      setBusy(false);
    }
  };
  return (
    <SettingsSection footer={text('solarTimeCorrectionNote')}>
      <SettingsSwitchRow
        testId="true-solar-time"
        title={text('apparentSolarTimeLabel')}
        value={trueSolarTimeEnabled(settings)}
        isBusy={isBusy}
        onChanged={(isOn) => void change(isOn)}
      />
    </SettingsSection>
  );
}

/**
 * Tells the place in words. It is looked up again whenever the revision rises, and until the first
 * answer comes the stored mode decides what is shown.
 */
function usePlaceSummary(text: Text, { location, settings }: AppServices): string {
  const revision = useValue(observerPlaceRevision);
  const [place, setPlace] = useState<ObserverPlace>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the revision stands for another place
  useEffect(() => {
    // Belongs to this run alone. When the revision rises during a search, the cleanup sets it to
    // false, and a late answer can't overwrite the newer one.
    let isWanted = true;
    // The permission is refreshed first, so the place is looked up with its present state. If
    // either step fails, the place shown before stays.
    void location
      .refreshPermissionStatus()
      .then(() => observerPlace(location))
      .then(
        (found) => isWanted && setPlace(found),
        () => {},
      );
    return () => {
      isWanted = false;
    };
  }, [location, revision]);
  const name = place && localizedCityName(place.city, placeNameLanguageCode(text.localeName));
  // A place that was found tells its own source; before that the mode stands in. So a device still
  // searching reads 'locationCurrent', and a chosen place without a name reads 'notSet'.
  const isDevice = place ? place.source === 'device' : solarObserverMode(settings) === 'device';
  if (!isDevice) return name ?? text('notSet');
  return name ? text('locationCurrentWithPlace', { place: name }) : text('locationCurrent');
}
