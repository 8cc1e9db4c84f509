import { expect, test } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { facingText } from './facing-text.ts';
import { movingRuleFor } from './moving-rule.ts';
import { relatedSignsFor } from './related-signs.ts';

const text = textInNode('en');

/** Six sums of coins: 7 and 8 rest, 9 and 6 change. */
const castWith = (coins: string, day: number) =>
  SignEngine.compute(
    castingRequest({
      instantMs: Date.UTC(2026, 2, day, 12),
      methodKind: 'coins',
      coins: Array.from(coins, Number),
    }),
  );

test.each([
  ['799777', { mainLine: 3, note: /Line 3/ }],
  ['999777', { note: /^Three lines/ }],
  ['999797', { quietLine: 4, note: /\(Line 4\)/ }],
  ['999997', { quietLine: 6, note: /Line 6/ }],
  ['999999', { note: /^Qian all six/ }],
  ['666666', { note: /^Kun all six/ }],
  ['669999', { note: /^All six lines/ }],
])('of the lines %s these count', (coins, { note, ...lines }) => {
  const rule = movingRuleFor(text, castWith(coins, 1).reading);
  expect(rule).toEqual({ ...lines, note: expect.stringMatching(note) });
});

test('a single line needs no rule', () => {
  expect(movingRuleFor(text, castWith('977777', 1).reading)).toEqual({});
});

test('the closest signs come first, whatever their dates, and of equals the latest', () => {
  const sign = castWith('977777', 9);
  const same = [castWith('977777', 1), castWith('977777', 2)];
  const samePrimary = castWith('797777', 8);
  const turnedAround = castWith('677777', 7);
  const stranger = castWith('888777', 6);
  const shelf = [sign, stranger, samePrimary, same[0]!, turnedAround];
  // Two exact repeats fill both places, the later first, so even the newer samePrimary is left
  // out.
  expect(relatedSignsFor(sign, [...shelf, same[1]!])).toEqual([same[1], same[0]]);
  expect(relatedSignsFor(sign, shelf)).toEqual([same[0], samePrimary]);
  // 977777 and 677777 change into each other's hexagram, which makes them related; the stranger is
  // dropped, not used as filler.
  expect(relatedSignsFor(sign, [stranger, turnedAround])).toEqual([turnedAround]);
});

// A bearing of 359.6 rounds to 360, which is written as 0°.
test.each([
  [{ directionTrigram: 6 }, undefined, 'North'],
  [{}, undefined, 'Not recorded'],
  [
    { directionTrigram: 6 },
    { degrees: 359.6, reference: 'magnetic_north' },
    'N\u00a0· 0°\u00a0· Magnetic north',
  ],
])('facing %j with %j reads %s', (request, compass, expected) => {
  const input = castingRequest({ instantMs: 0, ...request });
  const facing = compass && { shan: '子', bafang: '坎', ...compass };
  expect(facingText(text, { input, facing })).toBe(expected);
});
