import { sha256Hex } from '#base/digests.ts';
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import { isActionCompleted } from '../readings/sign-actions.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';

/** What somebody has put to a record. */
export interface GuestMarks {
  /** A digest of a note or a name: the words themselves would outlive those that are deleted. */
  readonly text: string | undefined;
  /** Whether a card is kept, or an action was done. */
  readonly isSet: boolean;
}

export const wordingOf = (text: string | undefined): string | undefined =>
  text?.trim() ? sha256Hex(text.trim()) : undefined;

export function marksOf(record: RecordEntity): GuestMarks {
  const { kind } = record;
  const { title, favorite } = readAs('entry', record);
  return {
    text: wordingOf(kind === 'note' ? readAs('note', record).body : title),
    isSet: kind === 'action' ? isActionCompleted(record) : favorite,
  };
}

export function marksIn(stored: unknown): GuestMarks | undefined {
  const marks = objectIn(stored);
  return marks && { text: textOf(marks.text), isSet: marks.isSet === true };
}

/** What an account has been given: it keeps what the guest takes back. */
export const marksGiven = (before: GuestMarks | undefined, { text, isSet }: GuestMarks) =>
  ({ text: text ?? before?.text, isSet: isSet || before?.isSet === true }) satisfies JsonObject;
