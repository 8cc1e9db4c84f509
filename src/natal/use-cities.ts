import { useEffect, useState } from 'react';
import type { CityIndex } from '#place/location/city-index.ts';
import { useServices } from '#services/use-services.ts';

/** The cities that the app knows, once they are there. They aren't read unless somebody asks. */
export function useCities(isAsked = true): CityIndex | undefined {
  const { location } = useServices();
  const [cities, setCities] = useState<CityIndex>();
  useEffect(() => {
    if (!isAsked) return;
    let isWanted = true;
    void location.cityIndexOrNothing().then((index) => isWanted && setCities(index));
    return () => {
      isWanted = false;
    };
  }, [location, isAsked]);
  return cities;
}
