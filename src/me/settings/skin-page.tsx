/*
 * Lets people choose the skin and whether the dial's light follows the sky. `SkinPage` offers the
 * skins; `DaylightSection` holds the light's switch, tells what the light is reckoned by and may
 * offer to use the present location. That basis comes from `useObserverBasis`, which asks again
 * when the place may have changed. After a permission is given, `locate` sets this off.
 */
import { useEffect, useState } from 'react';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { canAskForLocation } from '#place/location/location-permission.ts';
import { type ObserverBasis, resolveObserverBasis } from '#place/location/observer-basis.ts';
import { observerPlaceRevision } from '#place/location/solar-observer.ts';
import { useLocationStatus } from '#place/location/use-location-status.ts';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
  SkinSwatch,
} from '#ui/controls/settings/settings-rows.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { skinKinds, skinNames } from '#ui/skin/skin-names.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { useListenable, useValue } from '#ui/use-value.ts';

export function SkinPage() {
  const text = useText();
  const { appearance, sound } = useServices();
  const shown = useValue(appearance.skin);
  // During a blend the skin it leads to counts as chosen, so the mark moves at the tap and not at
  // the end of the blend.
  const { kind: current } = shown.blend?.to ?? shown;
  return (
    <SettingsPage title={text('finishTitle')}>
      <RadioGroup label={text('finishTitle')}>
        <SettingsSection>
          {skinKinds.map((kind) => (
            <SettingsChoiceRow
              key={kind}
              testId={`skin-${kind}`}
              title={text(skinNames[kind])}
              leading={<SkinSwatch previewSkin={skinNamed(kind)} selected={kind === current} />}
              selected={kind === current}
              onTap={() => {
                // A tap on the chosen skin does nothing: no pulse and no needless write.
                if (kind === current) return;
                // The pulse answers the tap itself and doesn't wait for the change to be stored.
                sound.selectionHaptic();
                void keepChange(appearance.setSkin(kind));
              }}
            />
          ))}
        </SettingsSection>
      </RadioGroup>
      <DaylightSection />
    </SettingsPage>
  );
}

function DaylightSection() {
  const text = useText();
  const { settings, sound, location } = useServices();
  const { ambientLight } = settings.switches;
  // The switch is read as a plain value, so this is what draws the section again when it turns.
  useListenable(ambientLight);
  const [basis, refresh] = useObserverBasis();
  const { isOn } = ambientLight;

  const status = useLocationStatus(location);
  // Decides between a row that can be tapped and one that only says the location is blocked.
  const mayAsk = canAskForLocation(status);
  // Asks for the permission and, if it is given, has the basis reckoned again.
  const locate = async () => {
    sound.selectionHaptic();
    // Any other answer leaves the place as it was, so nothing needs to be worked out anew.
    if ((await location.requestLocationPermission()) !== 'authorized') return;
    // This counter is shared: whoever else listens to it learns that the observer's place may be
    // another one.
    observerPlaceRevision.value += 1;
    refresh();
  };
  // The location row needs four things: the light is on, the basis is known, it isn't the device's
  // own position, and the permission is not yet given. Waiting for the basis keeps the row from
  // flashing up for those who don't need it. If asking is no longer possible, the row stays as a
  // notice without a tap.
  return (
    <SettingsSection>
      <SettingsSwitchRow
        testId="skin-ambient-switch"
        title={text('dialLightTitle')}
        subtitle={isOn ? basisText(text, basis, location.platform.zone.id) : undefined}
        value={isOn}
        onChanged={(next) => {
          sound.selectionHaptic();
          void keepChange(ambientLight.turn(next));
        }}
      />
      {isOn && basis && basis.kind !== 'device' && status !== 'authorized' && (
        <SettingsNavRow
          testId="skin-ambient-locate"
          title={text('useCurrentLocation')}
          subtitle={mayAsk ? undefined : text('locationBlocked')}
          leading={<Icon name={mayAsk ? 'locate' : 'locate_off'} size={15} />}
          onTap={mayAsk ? () => void locate() : undefined}
        />
      )}
    </SettingsSection>
  );
}

/** By what the light is reckoned at the moment. */
function basisText(text: Text, basis: ObserverBasis | undefined, zoneId: string): string {
  // Until the basis is found, the text is the same as for the device's position.
  if (!basis || basis.kind === 'device') return text('dialLightSunMoonAmbient');
  const { kind, city } = basis;
  // Without a city there is no place to name, as with the 'clock' basis that stands in after a
  // failure.
  if (!city) return text('dialLightFollowsClock');
  // A city that was merely inferred from the time zone is not named; the text gives the zone
  // instead, so as not to claim more than is known.
  if (kind === 'zone')
    return text('dialLightEstimatedFromZone', { zone: timeZoneLabel(text, zoneId) });
  // The city's name follows the language of the texts in use.
  const place = localizedCityName(city, placeNameLanguageCode(text.localeName));
  return text('dialLightFollowsSunIn', { place });
}

/**
 * Gives the basis for the light, undefined until the first answer, and a function that asks again.
 */
function useObserverBasis(): [ObserverBasis | undefined, () => void] {
  const { location } = useServices();
  const revision = useValue(observerPlaceRevision);
  // Its number means nothing; a new one just makes the effect run again.
  const [attempt, setAttempt] = useState(0);
  const [basis, setBasis] = useState<ObserverBasis>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: both stand for another place
  useEffect(() => {
    // Answers may arrive late or out of order. The cleanup lowers this flag, so an answer to an
    // older question, or one after the section has closed, is dropped.
    let isWanted = true;
    // The device is not to be read for this, so showing the section doesn't set off a reading. A
    // failure counts as going by the clock, so the text still has something to say.
    resolveObserverBasis(location, { allowDeviceRead: false }).then(
      (found) => isWanted && setBasis(found),
      () => isWanted && setBasis({ kind: 'clock' }),
    );
    return () => {
      isWanted = false;
    };
  }, [location, revision, attempt]);
  // Counting from the state before keeps two calls in one render from becoming one and the same
  // number.
  return [basis, () => setAttempt((before) => before + 1)];
}
