/*
 * Parses the notes into two maps by hexagram number, one of themes and one of line texts. readPack
 * checks schema version and digest before the maps are built, and a wrong type in a single note
 * leaves the whole pack undefined.
 */
import type { PackKind } from '../content/content-pack-service.ts';
import { numberAt, objectsAt, readPack, textAt, textsAt } from './read-pack.ts';

/** A word for each hexagram, by its number, and for each of its lines, the bottom line first. */
export interface HexagramNotes {
  readonly contentVersion: string;
  readonly themes: ReadonlyMap<number, string>;
  readonly lines: ReadonlyMap<number, readonly string[]>;
}

export const parseHexagramNotes = (text: string): HexagramNotes | undefined =>
  readPack(text, [1], (document) => {
    // If a number occurs twice, the later note wins in both maps.
    const notes = objectsAt(document, 'hexagrams').map((note) => ({
      number: numberAt(note, 'n'),
      theme: textAt(note, 'theme', ''),
      lines: textsAt(note, 'lines'),
    }));
    return {
      contentVersion: textAt(document, 'contentVersion'),
      themes: new Map(notes.map(({ number, theme }) => [number, theme])),
      lines: new Map(notes.map(({ number, lines }) => [number, lines])),
    };
  });

export const notesPack: PackKind<HexagramNotes> = {
  name: 'hexagram notes',
  path: 'notes/v1',
  timeoutMs: 6000,
  parse: parseHexagramNotes,
  tagNeedsDownload: true,
};
