import { useEffect, useState } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import { useServices } from '#services/use-services.ts';
import { useTries } from '#ui/use-retry.ts';

/** Where a passage stands; a book alone gives its name, and an unknown anchor nothing. */
export type FoundPlace =
  ClassicPlace | { readonly book?: string | undefined; readonly chapter?: undefined };

/** Finds a passage by its anchor; nothing until the search is over. */
export function useClassicPlace(anchor: string): FoundPlace | undefined {
  const { classics } = useServices();
  const [place, setPlace] = useState<FoundPlace>();
  const tries = useTries(place !== undefined && place.book === undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try asks anew
  useEffect(() => {
    let isWanted = true;
    void classics.find(anchor).then((found) => isWanted && setPlace(found ?? {}));
    return () => {
      isWanted = false;
    };
  }, [classics, anchor, tries]);
  return place;
}
