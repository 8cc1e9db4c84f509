/*
 * Gives a view the clock basis of a sign, along with a hint about solar time and the means to
 * dismiss it or choose a place. The basis starts with what the input alone tells and is replaced
 * once the asynchronous lookup answers. The hint is loaded separately, and a ref remembers that it
 * was set, which both prevents a second one and decides whether leaving the view marks it as
 * shown.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  type ClockBasis,
  clockBasisOf,
  markSolarHintShown,
  observerPlaceRevision,
  type SolarHint,
} from '#place/location/solar-observer.ts';
import { showSolarPlaceSheet } from '#place/picker/solar-place-sheet.tsx';
import { bumpSharedRevision } from '#services/revisions.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { useValue } from '#ui/use-value.ts';
import { loadSolarTimeHint, readingClockBasisFor } from './clock-basis.ts';

export interface ReadingClock {
  readonly basis: ClockBasis;
  /** Shown on one paper only, and then never again. */
  readonly hint: SolarHint | undefined;
  /** Who has gone where it leads, or elsewhere from beside it, has seen it. */
  readonly dismissHint: () => void;
  readonly choosePlace: () => Promise<void>;
}

/** By which clock a sign was cast, followed while the user changes place or language. */
export function useClockBasis({ input }: SignResult): ReadingClock {
  const { location, settings } = useServices();
  const languageTag = placeNameLanguageCode(useText().localeName);
  const placeRevision = useValue(observerPlaceRevision);
  const [basis, setBasis] = useState(() => clockBasisOf(input));
  const [hint, setHint] = useState<SolarHint>();
  // A ref, because setting it needs no render and the cleanup must read its present value. It
  // stays true after dismissal, so a later run of the hint effect cannot bring the hint back.
  const wasHinted = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another place has another name
  useEffect(() => {
    // An observed sign is not looked up; it keeps the basis taken from its input.
    if (input.methodKind === 'observed') return;
    // Each run has its own flag, cleared by its cleanup, so a slow answer for an earlier place or
    // language cannot overwrite a newer one. A failed lookup falls back to the input's own basis.
    let isLatest = true;
    void readingClockBasisFor(input, location, languageTag)
      .catch(() => clockBasisOf(input))
      .then((found) => isLatest && setBasis(found));
    return () => {
      isLatest = false;
    };
  }, [input, location, languageTag, placeRevision]);

  useEffect(() => {
    let isOpen = true;
    void loadSolarTimeHint(input, location)
      .catch(() => undefined)
      .then((found) => {
        // An answer after the cleanup is dropped without setting the ref, so a hint that was not
        // displayed is not marked as shown.
        if (!isOpen || !found || wasHinted.current) return;
        wasHinted.current = true;
        setHint(found);
      });
    return () => {
      isOpen = false;
    };
  }, [input, location]);

  const noteSeen = useCallback(() => {
    if (wasHinted.current) void markSolarHintShown(settings);
  }, [settings]);
  // The effect does nothing but hand over noteSeen as its cleanup, so leaving the view counts as
  // having seen the hint, even without a dismissal.
  useEffect(() => noteSeen, [noteSeen]);

  function dismissHint(): void {
    noteSeen();
    setHint(undefined);
  }

  async function choosePlace(): Promise<void> {
    // Comes before the sheet opens, so the hint is gone and noted even if the user then chooses
    // nothing.
    dismissHint();
    const hasChanged = await showSolarPlaceSheet({ service: location, basis, reading: input });
    if (hasChanged) bumpSharedRevision();
  }

  return { basis, hint, dismissHint, choosePlace };
}
