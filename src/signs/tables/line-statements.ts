import type { TextSets } from '#l10n/text-sets.ts';
import type { HexagramEntry } from './hexagrams.ts';

/** What the old text says of a line, counted from 1 at the bottom; empty where it isn't there. */
export const lineStatementText = (
  lines: TextSets['lines'],
  { number }: Pick<HexagramEntry, 'number'>,
  line: number,
): string => lines[number]?.[line - 1] ?? '';

/** What the place of a line means, whatever the hexagram. */
export interface LineRole {
  readonly keyword: string;
  readonly gloss: string;
}

const noRole: LineRole = { keyword: '', gloss: '' };

export const lineRoleGloss = (positions: TextSets['positions'], line: number): LineRole =>
  positions[line] ?? noRole;
