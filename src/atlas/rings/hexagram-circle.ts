import { hexagramLines, type Lines } from '#signs/tables/hexagram-lines.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { hexagramPlaces } from './ring-places.ts';

/** The lines as a binary number, the bottom line first. */
const binaryValue = (lines: Lines): number =>
  lines.reduce((value, line) => 2 * value + (line ? 1 : 0), 0);

/** Down the right half from 31 to 0, and up the left one from 32 to 63. */
const placeOfValue = (value: number): number => (value < 32 ? 31 - value : value);

const places = hexagrams.map(({ number }) => placeOfValue(binaryValue(hexagramLines(number))));

const numbers = Array.from({ length: 64 }, (_, place) => places.indexOf(place) + 1);

/** Where a hexagram stands on the circle, and which one stands there; places run clockwise. */
export const placeOfHexagram = (number: number): number => places[number - 1]!;
export const hexagramAtPlace = (place: number): number => numbers[place]!;

/** In degrees clockwise from the top. */
export const hexagramCircleAngle = (number: number): number =>
  hexagramPlaces.first + (placeOfHexagram(number) * 360) / 64;
