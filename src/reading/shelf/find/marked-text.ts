/*
 * Cuts a text at the places where the query stands, keeping its own spelling, so that the joined
 * pieces give the text back.
 */
import { placesIn } from '#base/plain-text.ts';

export interface TextPiece {
  readonly text: string;
  readonly isMatch: boolean;
}

/** Parts a text where it holds the query, which is plain. */
export function markMatches(text: string, query: string): readonly TextPiece[] {
  const pieces: TextPiece[] = [];
  let written = 0;
  // Empty stretches are skipped, so a match at the very start has no blank piece before it.
  const add = (end: number, isMatch: boolean) => {
    if (end > written) pieces.push({ text: text.slice(written, end), isMatch });
    written = Math.max(written, end);
  };
  for (const { start, end } of placesIn(text, query)) {
    add(start, false);
    add(end, true);
  }
  add(text.length, false);
  return pieces;
}
