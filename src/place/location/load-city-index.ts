import { wrap } from 'comlink';
import citiesUrl from '../../../assets/geo/cities.tsv.gz?url';
import countriesUrl from '../../../assets/geo/countries.tsv?url';
import { CityIndex } from './city-index.ts';
import type { CityTableReader } from './city-table.worker.ts';

const absolute = (url: string): string => new URL(url, import.meta.url).href;

/** Reads the app's cities. The work is done beside the page, which stays free meanwhile. */
export async function loadCityIndex(): Promise<CityIndex> {
  const worker = new Worker(new URL('./city-table.worker.ts', import.meta.url), { type: 'module' });
  try {
    const failed = new Promise<never>((_, reject) => {
      worker.onerror = () => reject(new Error("The city table's worker didn't start"));
    });
    const read = wrap<CityTableReader>(worker);
    const table = await Promise.race([read(absolute(citiesUrl), absolute(countriesUrl)), failed]);
    return new CityIndex(table);
  } finally {
    worker.terminate();
  }
}
