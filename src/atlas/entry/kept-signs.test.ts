/*
 * Checks that an empty list of ids returns before the day's `signs` are read; the getter here
 * throws.
 */
import { expect, test } from 'vitest';
import type { DayContext } from '#days/day-context.ts';
import { signsById } from './kept-signs.tsx';

test('a day whose signs nobody wants computes none of them', () => {
  const day = {
    get signs(): never {
      throw new Error('All signs are computed');
    },
  };
  expect(signsById(day as unknown as DayContext, [])).toEqual([]);
});
