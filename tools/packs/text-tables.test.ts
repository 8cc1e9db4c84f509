/*
 * Compares each text table on disk with what textTables() builds from the present texts.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { textTables } from './build-packs.ts';

test.each(textTables())(
  'npm run packs has written $path since its texts changed',
  ({ path, text }) => {
    expect(readFileSync(path, 'utf8')).toBe(text);
  },
);
