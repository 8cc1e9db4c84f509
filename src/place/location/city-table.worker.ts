/*
 * Fetches the city files, unpacks and parses them in a worker thread and gives the results to the
 * page through comlink. Buffers are moved rather than copied, so a result is of no more use here
 * once returned.
 */
import { expose, transfer } from 'comlink';
import { parseCityTable, parseMoreNames, readPackedText } from './city-table.ts';

async function bytesOf(url: string): Promise<Uint8Array<ArrayBuffer>> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`The city table can't be read: ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}

async function readCityTable(citiesUrl: string, countriesUrl: string) {
  const [cities, countries] = await Promise.all([bytesOf(citiesUrl), bytesOf(countriesUrl)]);
  const table = parseCityTable(await readPackedText(cities), await readPackedText(countries));
  // Columns that aren't typed arrays are cloned with the message. No two columns may share a
  // buffer, because one listed twice makes the transfer fail.
  const buffers = Object.values(table).flatMap((column) =>
    ArrayBuffer.isView(column) ? [column.buffer] : [],
  );
  return transfer(table, buffers as ArrayBuffer[]);
}

async function readMoreNames(url: string, size: number) {
  const names = parseMoreNames(await readPackedText(await bytesOf(url)), size);
  return transfer(names, [names.starts.buffer as ArrayBuffer]);
}

const reader = { readCityTable, readMoreNames };

export type CityTableReader = typeof reader;

expose(reader);
