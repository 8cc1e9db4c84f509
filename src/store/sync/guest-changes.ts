import { changedEntry, type RecordRepository } from '../readings/record-repository.ts';
import { isActionCompleted, toggledAction } from '../readings/sign-actions.ts';
import { givenTitleOf } from '../readings/sign-entries.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { guestScope } from '../records/user-scope.ts';
import { type GuestMarks, marksOf, wordingOf } from './guest-marks.ts';

/** What the guest goes on with and the account has, too. */
export interface SharedRecord {
  readonly guest: RecordEntity;
  readonly own: RecordEntity;
  /** What the account was given of it; missing where nobody knows that. */
  readonly given: GuestMarks | undefined;
}

/** What the guest has put to a reading since the account has it, unless the account has changed it, too. */
export function changesOf(
  repository: RecordRepository,
  scope: string,
  shared: SharedRecord,
): readonly RecordCommit[] {
  const { guest, own, given } = shared;
  const nowMs = repository.store.now();
  if (own.kind === 'entry') return changesOfCard(repository, scope, shared, nowMs);
  const isTicked = own.kind === 'action' && isActionCompleted(guest) && given?.isSet === false;
  return isTicked && !isActionCompleted(own) ? [toggledAction(own, nowMs)] : [];
}

function changesOfCard(
  repository: RecordRepository,
  scope: string,
  { guest, own, given }: SharedRecord,
  nowMs: number,
): readonly RecordCommit[] {
  const { favorite, heading } = own.payload;
  const isFree = given ? !given.isSet && favorite !== true : favorite === undefined;
  const marks = {
    ...(isFree && marksOf(guest).isSet && { favorite: true }),
    ...(heading === undefined &&
      typeof guest.payload.heading === 'number' && { heading: guest.payload.heading }),
  };
  const marked = Object.keys(marks).length > 0 ? [changedEntry(own, marks, nowMs)] : [];

  const title = givenTitleOf(repository, guestScope, guest);
  const ownTitle = givenTitleOf(repository, scope, own);
  const isSame = title === ownTitle || wordingOf(title) === given?.text;
  const isOther = ownTitle !== undefined && wordingOf(ownTitle) !== given?.text;
  if (title === undefined || isSame || (isOther && !given)) return marked;
  const { command, records } = changedEntry(marked[0]?.records[0] ?? own, { title }, nowMs);
  // Two names are a quarrel, as between devices: nobody has written this one over the other.
  return [...marked, { records, command: isOther ? { ...command, over: '' } : command }];
}
