/*
 * Checks that stored dial choices are trimmed, that unknown or absent ones become the default, and
 * that silence is kept.
 */
import { expect, it } from 'vitest';
import { validSoundOptionId } from './sound-groups.ts';

it.each([
  [' pine ', 'pine'],
  ['walnut', 'boxwood'],
  ['', 'boxwood'],
  [undefined, 'boxwood'],
  ['off', 'off'],
])('reads the stored choice %j as %s', (stored, id) => {
  expect(validSoundOptionId('dial', stored)).toBe(id);
});
