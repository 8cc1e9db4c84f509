import lines from '../../../assets/geo/zone-cities.tsv?raw';
import { CityIndex } from './city-index.ts';
import { parseCityTable } from './city-table.ts';

/** The largest city of each time zone in each country. The countries themselves have no names. */
export const zoneCities = new CityIndex(parseCityTable(lines, ''));
