export interface TextPiece {
  readonly text: string;
  readonly isMatch: boolean;
}

interface LetterPlace {
  readonly start: number;
  readonly end: number;
}

/**
 * Parts a text where it holds the query, which is in lower case. Some letters get longer in lower
 * case, so each place found there is looked up in the text as it is written.
 */
export function markMatches(text: string, query: string): readonly TextPiece[] {
  const lower = text.toLowerCase();
  const letters = lettersByUnit(text);
  const pieces: TextPiece[] = [];
  let written = 0;
  const add = (end: number, isMatch: boolean) => {
    if (end > written) pieces.push({ text: text.slice(written, end), isMatch });
    written = Math.max(written, end);
  };
  let match = query === '' ? -1 : lower.indexOf(query);
  while (match >= 0) {
    const last = match + query.length - 1;
    add(letters[match]?.start ?? text.length, false);
    add(letters[last]?.end ?? text.length, true);
    match = lower.indexOf(query, last + 1);
  }
  add(text.length, false);
  return pieces;
}

/** For each unit of the lower-case text, the letter that it comes from. */
function lettersByUnit(text: string): readonly LetterPlace[] {
  const letters: LetterPlace[] = [];
  let start = 0;
  for (const letter of text) {
    const end = start + letter.length;
    for (const _ of letter.toLowerCase().split('')) letters.push({ start, end });
    start = end;
  }
  return letters;
}
