/*
 * Shows a tappable line naming the city whose daylight is in use, and on a tap asks for the
 * device's own location. It also reports its height to the home state as placeHintHeight, so
 * layout elsewhere can follow it.
 */
import { useLayoutEffect, useRef } from 'react';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useHome, useHomeView } from './home-context.ts';

/** Says by which city the light falls, and offers to take the user's own place. */
export function PlaceHint() {
  const home = useHome();
  const { observerBasis } = useHomeView();
  const text = useText();
  const type = useType();
  const { location } = useServices();
  const ref = useRef<HTMLButtonElement>(null);
  const { city } = observerBasis;
  useLayoutEffect(() => {
    const button = ref.current;
    if (!button) return;
    const observer = new ResizeObserver(() =>
      home.core.change({ placeHintHeight: button.offsetHeight }),
    );
    observer.observe(button);
    return () => observer.disconnect();
  }, [home]);
  // Stands after the hooks, which must run on every render even when there is no city to name.
  if (!city) return null;
  const locate = async () => {
    home.hideAmbientHint();
    // The refresh waits until the permission request has been answered, because it is allowed to
    // read the device's location; if the request rejects, the refresh doesn't run.
    await location.requestLocationPermission();
    await home.observer.refreshObserverSource({ allowDeviceRead: true });
  };
  return (
    <Pressable
      ref={ref}
      style={{
        ...type.plain(12, { height: 1.3 }),
        inlineSize: '100%',
        paddingBlock: 2,
        color: 'var(--ink-secondary)',
        textAlign: 'center',
      }}
      onTap={() => void locate()}
    >
      {text('placeDaylightFollows', {
        cityName: localizedCityName(city, placeNameLanguageCode(text.localeName)),
      })}
    </Pressable>
  );
}
