/*
 * Runs strings of key presses through the pure typing functions and compares the final numbers and
 * the slots that were shaken. A small reducer feeds each new input into the next key, as the
 * screen does through its state.
 */
import { expect, test } from 'vitest';
import type { ThreeNumbers } from '../state/cast-input.ts';
import {
  advanceNumbersSlot,
  eraseNumbersDigit,
  type KeyOutcome,
  selectNumberSlot,
  typeNumbersDigit,
} from './numbers-typing.ts';

/**
 * Taken from the function's own parameter, since the typing module doesn't export the type.
 */
type NumbersInput = Parameters<typeof typeNumbersDigit>[0];

const empty: NumbersInput = {
  numbers: [undefined, undefined, undefined],
  numbersCursor: undefined,
  numbersCursorFilled: false,
};

function press(input: NumbersInput, key: string): KeyOutcome {
  if (key === '<') return eraseNumbersDigit(input);
  if (key === '>') return advanceNumbersSlot(input);
  return typeNumbersDigit(input, Number(key));
}

/** Digits, < to erase, > for the next number; with them the places that were shaken. */
function type(keys: string, from = empty): readonly [ThreeNumbers, string] {
  // Only an outcome with an input replaces the state; a shake adds its slot number to the string,
  // and undefined changes neither.
  let input = from;
  let shaken = '';
  for (const key of keys) {
    const outcome = press(input, key);
    if (outcome && 'input' in outcome) input = outcome.input;
    else if (outcome) shaken += outcome.shaken;
  }
  return [input.numbers, shaken];
}

const none = undefined;

// In '12><<' the cursor is on the empty slot 1, so the first erase falls back to slot 0 and leaves
// 1, and the second empties it.
test.each<[string, ThreeNumbers, string]>([
  ['8>9>7', [8, 9, 7], ''],
  ['05', [5, none, none], '0'],
  ['1234', [123, 4, none], ''],
  ['1230', [123, none, none], '1'],
  ['1234567890', [123, 456, 789], '2'],
  ['>', [none, none, none], '0'],
  ['12><<', [none, none, none], ''],
  ['<', [none, none, none], ''],
])('%s gives %j', (keys, numbers, shaken) => {
  expect(type(keys)).toEqual([numbers, shaken]);
});

// Selecting the filled slot 1 makes the digit 1 replace the 9; the 2 is then appended to give 12.
test('a number that is chosen again is written anew', () => {
  const input = selectNumberSlot({ ...empty, numbers: [8, 9, 7] }, 1);
  expect(type('12', input)).toEqual([[8, 12, 7], '']);
});
