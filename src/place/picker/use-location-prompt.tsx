import { type ReactNode, useEffect, useRef, useState } from 'react';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { LocationService } from '../location/location-service.ts';
import { useLocationStatus } from '../location/use-location-status.ts';
import { locateAndNameResult } from './locate-and-name.ts';
import type { PlacePickResult } from './place-field.ts';
import { ProgressRing } from './progress-ring.tsx';
import styles from './use-location-prompt.module.css';

interface UseLocationPromptProps {
  readonly service: LocationService;
  readonly onPicked: (result: PlacePickResult) => void;
  /** Shown once the user has answered the question for his location. */
  readonly children: ReactNode;
}

const locateLimitMs = 12_000;

/** Offers to use the location, in the place of another control, until there is an answer. */
export function UseLocationPrompt({ service, onPicked, children }: UseLocationPromptProps) {
  const text = useText();
  const type = useType();
  const status = useLocationStatus(service);
  const [isBusy, setIsBusy] = useState(false);
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  if (!isBusy && status !== 'notDetermined') return children;

  const locate = async () => {
    setIsBusy(true);
    const languageTag = placeNameLanguageCode(text.localeName);
    const result = await locateAndNameResult(service, { languageTag, text }, locateLimitMs);
    if (!isShown.current) return;
    setIsBusy(false);
    if (result) onPicked(result);
  };

  return (
    <Pressable
      className={styles.prompt}
      enabled={!isBusy}
      style={type.plain(13, { height: 1.25 })}
      testId="use-location-inline"
      onTap={locate}
    >
      {isBusy ? <ProgressRing size={12} /> : <Icon name="locate" size={13} />}
      {text(isBusy ? 'locatingProgress' : 'useCurrentLocation')}
    </Pressable>
  );
}
