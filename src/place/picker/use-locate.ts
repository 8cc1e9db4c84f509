/*
 * Runs one attempt to find the device for a control and keeps `isBusy` up while it lasts; the
 * outcome, failed or not, goes to `onAnswer`.
 */
import { useState } from 'react';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { useIsThere } from '#ui/use-is-there.ts';
import type { LocationService } from '../location/location-service.ts';
import { type LocateOutcome, locateAndName } from './locate-and-name.ts';

const locateLimitMs = 12_000;

/** Finds the device for a control; an answer that comes when the control is gone is dropped. */
export function useLocate(service: LocationService, onAnswer: (outcome: LocateOutcome) => void) {
  const text = useText();
  const [isBusy, setIsBusy] = useState(false);
  const isShown = useIsThere();

  const locate = async () => {
    setIsBusy(true);
    const languageTag = placeNameLanguageCode(text.localeName);
    const outcome = await locateAndName(service, { languageTag, text }, locateLimitMs);
    // Checked after the wait and before both calls, so a control that is gone gets neither a state
    // change nor the answer.
    if (!isShown.current) return;
    setIsBusy(false);
    onAnswer(outcome);
  };
  return { isBusy, locate };
}
