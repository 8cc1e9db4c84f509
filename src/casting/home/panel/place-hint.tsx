import { cityNameForLocale } from '#l10n/names/places.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useHome, useHomeView } from './home-context.ts';

/** Says by which city the light falls, and offers to take the user's own place. */
export function PlaceHint() {
  const home = useHome();
  const { observerBasis } = useHomeView();
  const text = useText();
  const type = useType();
  const { city } = observerBasis;
  if (!city) return null;
  const locate = async () => {
    const { location } = home.core.services;
    home.hideAmbientHint();
    await location.requestLocationPermission();
    await home.observer.refreshObserverSource({ allowDeviceRead: true });
  };
  return (
    <Pressable
      style={{
        ...type.plain(12),
        inlineSize: '100%',
        padding: '6px 12px',
        color: 'var(--ink-secondary)',
        textAlign: 'center',
      }}
      onTap={() => void locate()}
    >
      {text('placeDaylightFollows', { cityName: cityNameForLocale(city, text.localeName) })}
    </Pressable>
  );
}
