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
  const isUnkept = given ? !given.isSet && favorite !== true : favorite === undefined;
  const title = givenTitleOf(repository, guestScope, guest);
  const ownTitle = givenTitleOf(repository, scope, own);
  const isNamed = title !== undefined && wordingOf(title) !== given?.text;
  const isOwnKnown = ownTitle === undefined || wordingOf(ownTitle) === given?.text;
  const changes = {
    ...(isUnkept && marksOf(guest).isSet && { favorite: true }),
    ...(isNamed && isOwnKnown && { title }),
    ...(heading === undefined &&
      typeof guest.payload.heading === 'number' && { heading: guest.payload.heading }),
  };
  return Object.keys(changes).length > 0 ? [changedEntry(own, changes, nowMs)] : [];
}
