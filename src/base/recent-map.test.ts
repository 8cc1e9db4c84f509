/*
 * Logs each call that makes a value, to show which key a full map drops.
 */
import { expect, it } from 'vitest';
import { RecentMap } from './recent-map.ts';

it('forgets what was not asked for the longest', () => {
  const made: string[] = [];
  const map = new RecentMap<string, string>(2);
  const make = (key: string) => () => {
    made.push(key);
    return key;
  };
  // The second a leaves b oldest, so c pushes b out.
  ['a', 'b', 'a', 'c', 'a', 'b'].map((key) => map.get(key, make(key)));
  expect(made).toEqual(['a', 'b', 'c', 'b']);
});
