import { utf8Bytes } from './utf8-bytes.ts';

/**
 * 32-bit FNV-1a in three forms. They differ in what one step takes in, and their results are kept
 * in ids and picks, so one never stands in for another.
 */
export type StringHash = (text: string, from?: number) => number;

const offsetBasis = 0x811c9dc5;
const prime = 0x01000193;

// A hash goes on from where another ended: hash('ab') is hash('b', hash('a')).

/** One step for each UTF-16 unit. */
export function fnv1aUtf16(text: string, from = offsetBasis): number {
  let hash = from;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), prime);
  }
  return hash >>> 0;
}

/** One step for each Unicode scalar value; a lone surrogate counts as U+FFFD. */
export function fnv1aScalar(text: string, from = offsetBasis): number {
  let hash = from;
  for (let index = 0; index < text.length; index++) {
    const point = text.codePointAt(index)!;
    if (point > 0xffff) index++;
    const isLoneSurrogate = point >= 0xd800 && point <= 0xdfff;
    hash = Math.imul(hash ^ (isLoneSurrogate ? 0xfffd : point), prime);
  }
  return hash >>> 0;
}

/** One step for each byte of the UTF-8 text: the form the rest of the world calls FNV-1a. */
export function fnv1aUtf8(text: string, from = offsetBasis): number {
  let hash = from;
  for (const byte of utf8Bytes(text)) hash = Math.imul(hash ^ byte, prime);
  return hash >>> 0;
}
