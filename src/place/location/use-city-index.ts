/*
 * Two React hooks give a city search its data. The first loads the index and puts either it or
 * 'failed' into state. The second takes that value together with the typed text, and loads the
 * name tables of the scripts typed that the index doesn't hold yet.
 */
import { useEffect, useState } from 'react';
import { useTries } from '#ui/use-retry.ts';
import type { CityIndex } from './city-index.ts';
import { loadMoreNames } from './load-city-index.ts';
import type { LocationService } from './location-service.ts';
import { type NameScript, scriptsIn } from './name-scripts.ts';

/** The cities once they are read; `failed` where they can't be. */
export function useCityIndex(service: LocationService): CityIndex | 'failed' | undefined {
  const [index, setIndex] = useState<CityIndex | 'failed'>();
  const tries = useTries(index === 'failed');
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try asks anew
  useEffect(() => {
    // Cleared on cleanup, so that a slow load for an earlier service or try can't overwrite a
    // later one.
    let isShown = true;
    const show = (value: CityIndex | 'failed') => isShown && setIndex(value);
    service.loadCityIndex().then(show, () => show('failed'));
    return () => {
      isShown = false;
    };
  }, [service, tries]);
  return index;
}

interface MoreNames {
  /** Rises when the names in a script that is typed have been read; until then the others are found. */
  readonly namesRead: number;
  readonly areNamesComing: boolean;
}

export function useMoreNames(index: CityIndex | 'failed' | undefined, typed: string): MoreNames {
  const [namesRead, setNamesRead] = useState(0);
  const [unread, setUnread] = useState<readonly NameScript[]>([]);
  useEffect(() => {
    if (typeof index !== 'object') return;
    for (const script of scriptsIn(typed))
      if (!index.moreNames.has(script))
        loadMoreNames(index, script).then(
          () => setNamesRead((count) => count + 1),
          (error) => {
            console.warn(`Further names of cities could not be read: ${error}`);
            // A script that failed no longer counts as coming, so a caller doesn't wait for it
            // without end.
            setUnread((scripts) => [...scripts, script]);
          },
        );
  }, [index, typed]);
  // Worked out on each render from `moreNames`, which is no React state; the rise of `namesRead`
  // is what brings the render.
  const areNamesComing =
    typeof index === 'object' &&
    scriptsIn(typed).some((script) => !index.moreNames.has(script) && !unread.includes(script));
  return { namesRead, areNamesComing };
}
