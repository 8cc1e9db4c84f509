/** Sets parts of one line apart. Where the line breaks, the dot ends it. */
export const dotted = (...parts: readonly string[]): string => parts.join('\u00a0· ');
