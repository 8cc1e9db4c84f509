import { utf8Length } from '#base/utf8-length.ts';
import { SignEngineError } from './sign-engine-error.ts';

const questionByteLimit = 4096;

const isBlank = (unit: number) => unit === 0x20 || (unit >= 0x09 && unit <= 0x0d);

/** `trim` takes more away than seeds know of. */
function withoutOuterBlanks(text: string): string {
  let [start, end] = [0, text.length];
  while (start < end && isBlank(text.charCodeAt(start))) start += 1;
  while (end > start && isBlank(text.charCodeAt(end - 1))) end -= 1;
  return text.slice(start, end);
}

/** The form of a question that the seed is made from: the same on every keyboard. */
export function normalizeQuestion(text: string): string {
  if (/\p{Surrogate}/u.test(text)) throw new SignEngineError(40005, '所问含孤立代理项');
  const question = withoutOuterBlanks(text.normalize('NFC'));
  if (utf8Length(question) > questionByteLimit) {
    throw new SignEngineError(40005, '所问超过 4096 字节');
  }
  return question;
}
