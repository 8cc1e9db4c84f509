export const codeLength = 6;

/** Their last four bits are their value. */
const easternDigits = /[٠-٩۰-۹]/g;

const digitsOf = (text: string): string =>
  text.replace(easternDigits, (digit) => String(digit.charCodeAt(0) & 0xf)).replace(/\D/g, '');

/** The digits that a field takes of what was written or pasted into it. */
export function takeCodeDigits(written: string, before: string): string {
  const digits = digitsOf(written);
  if (digits.length <= codeLength) return digits;
  // A whole code pasted behind some digits takes their place.
  const isPasted = digits.startsWith(before) && digits.length - before.length > codeLength - 1;
  const start = isPasted ? before.length : 0;
  return digits.slice(start, start + codeLength);
}
