/*
 * Checks that columns end at a mark or after seven characters, where a mark may stand eighth.
 */
import { expect, test } from 'vitest';
import { leadColumns } from './lead-columns.ts';

test('a lead ends its columns with marks, which stay below their words', () => {
  expect(leadColumns('无平不陂，无往不復。')).toEqual(['无平不陂，', '无往不復。']);
  expect(leadColumns('君子以自強不息。')).toEqual(['君子以自強不息。']);
  expect(leadColumns('君子以儉德辟難不可榮以祿')).toEqual(['君子以儉德辟難', '不可榮以祿']);
});
