import { graphemes } from './graphemes.ts';

export interface EditedText {
  readonly text: string;
  /** Where the text was changed last, in code units. */
  readonly caret: number;
}

/** Takes back what is too much, in characters as a reader counts them, from where it was put in. */
export function withinLimit({ text, caret }: EditedText, longest: number): EditedText {
  const excess = graphemes(text).length - longest;
  if (excess <= 0) return { text, caret };
  const before = graphemes(text.slice(0, caret));
  const kept = before.slice(0, Math.max(0, before.length - excess));
  const rest = graphemes(text.slice(caret)).slice(0, longest - kept.length);
  return { text: [...kept, ...rest].join(''), caret: kept.join('').length };
}

/** For fields that Enter leaves: pasted lines become one paragraph. */
export const withoutLineBreaks = (text: string): string => text.replaceAll('\n', ' ');
