/*
 * Checks that `parseGuidanceRules` throws for a document equal to the built-in one but for one
 * changed top-level field. The spread replaces that field whole, so a case about a single nested
 * number or time has to spread the default's nested object too.
 */
import { expect, test } from 'vitest';
import defaults from '../../assets/guidance/home_guidance_defaults.json' with { type: 'json' };
import { parseGuidanceRules } from './guidance-rules.ts';

test.each<[string, object]>([
  ['another version', { version: 'guidance-rules' }],
  ['an unknown rule', { order: ['R1', 'R16'] }],
  ['a day that begins before dawn', { buckets: { ...defaults.buckets, dayStart: '04:00' } }],
  ['no hour at all', { buckets: { ...defaults.buckets, dayStart: '24:00' } }],
  ['a negative number', { thresholds: { ...defaults.thresholds, awayDays: -1 } }],
  ['words that press', { copy: { zh: { ...defaults.copy.zh, R1: '别忘了起签' } } }],
  ['missing words', { copy: { zh: { R1: '' } } }],
])('a document with %s is refused as a whole', (_, change) => {
  expect(() => parseGuidanceRules({ ...defaults, ...change })).toThrow('guidance config: ');
});
