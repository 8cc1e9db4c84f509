/*
 * Decides for each guest note whether it comes to the account as new, changes a note there, or
 * changes nothing. The account's active notes that have words are grouped by card once, and take()
 * then uses up that state: a note that it has edited leaves its group. One instance therefore has
 * to serve all guest notes of a pass.
 */
import { commitOf } from '../readings/record-repository.ts';
import { bodyOf, editedNote, isNoteOfCard, newNote } from '../readings/sign-notes.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordMap } from '../records/scope-records.ts';
import type { SharedRecord } from './guest-changes.ts';
import { wordingOf } from './guest-marks.ts';

interface GuestNote extends Omit<SharedRecord, 'own'> {
  readonly own: RecordEntity | undefined;
  readonly isTyped: boolean;
}

const textIn = (note: RecordEntity): string => bodyOf(note).trim();

/** The notes on an account's cards, while those of a guest come to them. */
export class CardNotes {
  readonly #nowMs: number;
  readonly #byEntry = new Map<unknown, RecordEntity[]>();

  constructor(records: RecordMap, nowMs: number) {
    this.#nowMs = nowMs;
    for (const record of records.values())
      if (record.lifecycle === 'active' && isNoteOfCard(record) && textIn(record))
        this.#notesBeside(record).push(record);
  }

  /**
   * Hands out the stored list itself, so push and splice on it change the map.
   */
  #notesBeside({ payload: { entryId } }: RecordEntity): RecordEntity[] {
    const notes = this.#byEntry.get(entryId) ?? [];
    this.#byEntry.set(entryId, notes);
    return notes;
  }

  /** What a guest's note changes there. Nothing is written over but the words that the account was given of it. */
  take({ guest, own, given, isTyped }: GuestNote): RecordCommit | 'isNew' | undefined {
    const notes = this.#notesBeside(guest);
    const text = textIn(guest);
    const isGiven = given?.text !== undefined && wordingOf(text) === given.text;
    if (!own && notes.length === 0 && !isGiven) return 'isNew';
    const isThere = notes.some((note) => textIn(note) === text);
    if (text === '' || isGiven || isThere || !isTyped) return undefined;

    // Listed notes have words and thus a digest, so a missing given text matches none and place is
    // -1.
    const place = notes.findIndex((note) => wordingOf(bodyOf(note)) === given?.text);
    // An emptied note is not in the list, so it can only be found through own.
    const emptied = own && textIn(own) === '' ? own : undefined;
    const former = notes[place] ?? emptied;
    if (!former)
      return own ? commitOf(newNote(String(guest.payload.entryId), text, this.#nowMs)) : 'isNew';
    const edit = editedNote(former, text, this.#nowMs);
    // Otherwise a second guest note with the same given text would overwrite this edit.
    if (place >= 0) notes.splice(place, 1);
    return edit;
  }
}
