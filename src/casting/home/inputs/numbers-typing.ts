/*
 * Holds the rules for entering three numbers as pure functions: each takes the current input and
 * returns a new one, a slot to shake, or undefined. The active slot, worked out from the cursor or
 * the first gap, is where typing, erasing and advancing begin. The rest turns slots and numbers
 * into highlights, digits, titles and spoken labels.
 */
import { floorMod } from '#base/numbers.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { trigramByNumber } from '#signs/tables/trigrams.ts';
import { linePlaceName } from '#signs/words/line-title.ts';
import type { CastInput, ThreeNumbers } from '../state/cast-input.ts';

export type NumberSlot = 0 | 1 | 2;
export const numberSlots: readonly NumberSlot[] = [0, 1, 2];

type NumbersInput = Pick<CastInput, 'numbers' | 'numbersCursor' | 'numbersCursorFilled'>;

/** What a key does: it changes the input, shakes a slot that can't take it, or means nothing. */
export type KeyOutcome =
  { readonly input: NumbersInput } | { readonly shaken: NumberSlot } | undefined;

export const numbersComplete = ({ numbers }: NumbersInput): boolean => !numbers.includes(undefined);

/**
 * An explicit cursor wins. Without one the first gap is active, so [8, undefined, undefined] gives
 * slot 1, and a full set gives slot 2.
 */
export function numbersActiveSlot({ numbers, numbersCursor }: NumbersInput): NumberSlot {
  if (numbersCursor !== undefined) return numbersCursor;
  const empty = numbers.indexOf(undefined);
  return (empty < 0 ? 2 : empty) as NumberSlot;
}

/**
 * With the three numbers there, slot 2 is active merely as a fallback, so it is highlighted only
 * if the cursor was really put on it.
 */
export const isSlotHighlighted = (input: NumbersInput, slot: NumberSlot): boolean =>
  slot === numbersActiveSlot(input) && (!numbersComplete(input) || input.numbersCursor === slot);

/**
 * Copies the numbers, so the input passed in stays unchanged. The cursor stays on the written slot
 * and the filled flag is cleared, so the next digit is appended instead of replacing. The cast is
 * needed because with() returns a plain array type, not the tuple.
 */
const putInto = (
  { numbers }: NumbersInput,
  slot: NumberSlot,
  number: number | undefined,
): KeyOutcome => ({
  input: {
    numbers: numbers.with(slot, number) as unknown as ThreeNumbers,
    numbersCursor: slot,
    numbersCursorFilled: false,
  },
});

/** Numbers go from 1 to 999; a fourth digit begins the next one. */
export function typeNumbersDigit(input: NumbersInput, digit: number): KeyOutcome {
  // A slot just chosen with a number in it counts as empty here, so the first digit replaces that
  // number. A leading 0 is refused with a shake, and the old number then stays.
  const slot = numbersActiveSlot(input);
  const number = input.numbersCursorFilled ? undefined : input.numbers[slot];
  if (number === undefined) return digit === 0 ? { shaken: slot } : putInto(input, slot, digit);
  // Up to 99 there is room for one more digit: 99 and 9 give 999, the largest number. From 100 on
  // the digit goes to the next slot, where a 0 can't lead, so 1230 keeps 123 and shakes slot 1.
  if (number <= 99) return putInto(input, slot, number * 10 + digit);
  if (slot === 2) return { shaken: slot };
  const next = (slot + 1) as NumberSlot;
  return digit === 0 ? { shaken: next } : putInto(input, next, digit);
}

/** Takes the last digit away, of the nearest number if the chosen place is empty. */
export function eraseNumbersDigit(input: NumbersInput): KeyOutcome {
  const { numbers } = input;
  const active = numbersActiveSlot(input);
  const filled = numberSlots.filter((slot) => numbers[slot] !== undefined);
  // With 8 in slot 0 and the cursor on an empty slot 1, slot 0 is chosen; if nothing is filled at
  // or before the cursor, the last filled slot is.
  const slot = filled.findLast((each) => each <= active) ?? filled.at(-1);
  if (slot === undefined) return undefined;
  // 123 becomes 12, and 8 becomes 0, which is turned into undefined so that a slot never holds 0.
  return putInto(input, slot, Math.floor(numbers[slot]! / 10) || undefined);
}

/** Goes on to the next number that is missing. */
export function advanceNumbersSlot(input: NumbersInput): KeyOutcome {
  const { numbers } = input;
  const active = numbersActiveSlot(input);
  if (numbers[active] === undefined) return { shaken: active };
  const empty = numberSlots.filter((slot) => numbers[slot] === undefined);
  // Looks for a gap after the active slot first and then from the start: with slot 1 missing and
  // slot 2 active, it goes back to 1. If there is no gap, nothing happens.
  const next = empty.find((slot) => slot >= active) ?? empty[0];
  if (next === undefined) return undefined;
  return { input: { numbers, numbersCursor: next, numbersCursorFilled: false } };
}

/**
 * The flag remembers that the slot was filled when it was chosen, which makes the next digit start
 * the number over.
 */
export const selectNumberSlot = ({ numbers }: NumbersInput, slot: NumberSlot): NumbersInput => ({
  numbers,
  numbersCursor: slot,
  numbersCursorFilled: numbers[slot] !== undefined,
});

const digits = '零一二三四五六七八九';

/** 105 is 一零五. */
export const chineseDigits = (number: number): string =>
  [...String(number)].map((digit) => digits[Number(digit)]).join('');

/**
 * In slot order: the index is the slot number.
 */
const titles = ['upperTrigramShort', 'lowerTrigramShort', 'movingLineLabel'] as const;

/** What a number stands for; once it is there, which trigram or line. */
export function numbersSlotTitle(text: Text, { numbers }: NumbersInput, slot: NumberSlot): string {
  const title = text(titles[slot]);
  const number = numbers[slot];
  if (number === undefined) return title;
  if (slot < 2) return joinTexts(text, [title, trigramByNumber(number).name]);
  return joinTexts(text, [title, linePlaceName(text, floorMod(number - 1, 6) + 1)]);
}

/** The same with the number itself, for who listens. */
export function numbersSlotLabel(text: Text, input: NumbersInput, slot: NumberSlot): string {
  const title = numbersSlotTitle(text, input, slot);
  const number = input.numbers[slot];
  return number === undefined ? title : `${title}, ${number}`;
}
