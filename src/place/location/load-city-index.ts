/*
 * Starts a worker for each reading of the city files and turns what comes back into a CityIndex,
 * or into further names added to an index that exists already. The main table is read anew on each
 * call, while the names of a script are read once and then shared.
 */
import type { Remote } from 'comlink';
import { withWorker } from '#platform/with-worker.ts';
import citiesUrl from '../../../assets/geo/cities.tsv.gz?url';
import countriesUrl from '../../../assets/geo/countries.tsv?url';
import arabic from '../../../assets/geo/names/arabic.tsv.gz?url';
import cyrillic from '../../../assets/geo/names/cyrillic.tsv.gz?url';
import devanagari from '../../../assets/geo/names/devanagari.tsv.gz?url';
import han from '../../../assets/geo/names/han.tsv.gz?url';
import hangul from '../../../assets/geo/names/hangul.tsv.gz?url';
import latin from '../../../assets/geo/names/latin.tsv.gz?url';
import thai from '../../../assets/geo/names/thai.tsv.gz?url';
import { CityIndex } from './city-index.ts';
import type { CityTableReader } from './city-table.worker.ts';
import type { NameScript } from './name-scripts.ts';
import type { TextColumn } from './text-column.ts';

/**
 * The worker would resolve a relative address against its own script, so it is given absolute
 * ones.
 */
const absolute = (url: string): string => new URL(url, import.meta.url).href;

/** The work is done beside the page, which stays free meanwhile. */
const onWorker = <T>(work: (reader: Remote<CityTableReader>) => Promise<T>): Promise<T> =>
  withWorker(
    new Worker(new URL('./city-table.worker.ts', import.meta.url), { type: 'module' }),
    work,
  );

/** Reads the app's cities. */
export async function loadCityIndex(): Promise<CityIndex> {
  return new CityIndex(
    await onWorker((reader) => reader.readCityTable(absolute(citiesUrl), absolute(countriesUrl))),
  );
}

const namesUrls: Readonly<Record<NameScript, string>> = {
  latin,
  cyrillic,
  hangul,
  arabic,
  devanagari,
  thai,
  han,
};

const beingRead = new Map<NameScript, Promise<TextColumn>>();

/** Lets the cities be found by their further names in a script. After a failure it tries again. */
export async function loadMoreNames(index: CityIndex, script: NameScript): Promise<void> {
  // The promise is kept, not its result, so calls that overlap share one worker. After success it
  // stays, and later calls start none.
  let names = beingRead.get(script);
  if (!names) {
    const url = absolute(namesUrls[script]);
    names = onWorker((reader) => reader.readMoreNames(url, index.size));
    beingRead.set(script, names);
    // This only forgets the failed reading; the caller still gets the error from the await below.
    names.catch(() => beingRead.delete(script));
  }
  index.moreNames.set(script, await names);
}
