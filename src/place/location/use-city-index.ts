import { useEffect, useState } from 'react';
import type { CityIndex } from './city-index.ts';
import { loadMoreNames } from './load-city-index.ts';
import type { LocationService } from './location-service.ts';
import { scriptsIn } from './name-scripts.ts';

/** The cities once they are read; `failed` where they can't be. */
export function useCityIndex(service: LocationService): CityIndex | 'failed' | undefined {
  const [index, setIndex] = useState<CityIndex | 'failed'>();
  useEffect(() => {
    let isShown = true;
    const show = (value: CityIndex | 'failed') => isShown && setIndex(value);
    service.loadCityIndex().then(show, () => show('failed'));
    return () => {
      isShown = false;
    };
  }, [service]);
  return index;
}

/** Rises when the names in a script that is typed have been read; until then the others are found. */
export function useMoreNames(index: CityIndex | 'failed' | undefined, typed: string): number {
  const [readCount, setReadCount] = useState(0);
  useEffect(() => {
    if (typeof index !== 'object') return;
    for (const script of scriptsIn(typed))
      if (!index.moreNames.has(script))
        loadMoreNames(index, script).then(
          () => setReadCount((count) => count + 1),
          (error) => console.warn(`Further names of cities could not be read: ${error}`),
        );
  }, [index, typed]);
  return readCount;
}
