import { graphemes } from '#base/graphemes.ts';

export const longestQuestion = 40;

export const questionLength = (question: string): number => graphemes(question).length;

interface Edited {
  readonly text: string;
  /** Where the text was changed last, in code units. */
  readonly caret: number;
}

/** Takes back what is too much from where it was put in. */
export function withinLimit({ text, caret }: Edited): Edited {
  const excess = questionLength(text) - longestQuestion;
  if (excess <= 0) return { text, caret };
  const before = graphemes(text.slice(0, caret));
  const kept = before.slice(0, Math.max(0, before.length - excess)).join('');
  const rest = graphemes(text.slice(caret)).slice(0, longestQuestion - questionLength(kept));
  return { text: kept + rest.join(''), caret: kept.length };
}
