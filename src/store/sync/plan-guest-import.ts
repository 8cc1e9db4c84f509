import { textOf } from '#base/json.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import { isNoteOfCard } from '../readings/sign-notes.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { importableKinds } from '../records/record-kinds.ts';
import { guestScope } from '../records/user-scope.ts';
import { changesOf } from './guest-changes.ts';
import type { GuestMarks } from './guest-marks.ts';
import { CardNotes } from './guest-notes.ts';

const owners = ['entryId', 'conversationId', 'noteId'] as const;
const references = [...owners, 'actionId', 'parentId'] as const;

/** The given records, then all that names one of them in such a member, near and far. */
function withReferring(
  ids: Iterable<string>,
  records: readonly RecordEntity[],
  members: readonly (typeof references)[number][],
): ReadonlySet<string> {
  const referring = new Map<unknown, string[]>();
  for (const record of records) {
    const { id } = record;
    const named = glanceAt(record);
    for (const member of members) {
      const target = named[member];
      if (target === undefined) continue;
      const others = referring.get(target);
      if (others) others.push(id);
      else referring.set(target, [id]);
    }
  }
  const found = new Set(ids);
  // A set hands out what is added while it is walked.
  for (const id of found) for (const other of referring.get(id) ?? []) found.add(other);
  return found;
}

interface ImportGround {
  readonly repository: RecordRepository;
  /** The account's. */
  readonly scope: string;
  /** What the server has refused. */
  readonly rejected: ReadonlySet<string>;
  /** The guest's assets whose files are on this device. */
  readonly photosHere: ReadonlySet<string>;
  /** The guest's notes as somebody has typed them here; a backup may have brought older ones. */
  readonly typedNotes: ReadonlySet<string>;
  /** Whether the account was promised the record as it is now, and hasn't got that yet. */
  readonly isOpen: (record: RecordEntity) => boolean;
  /** What the account was given of the record before; missing where nobody knows that. */
  readonly givenOf: (record: RecordEntity) => GuestMarks | undefined;
}

interface ImportPlan {
  /** What the account hasn't got at all. */
  readonly imported: readonly RecordEntity[];
  /** What the guest has made of the rest. */
  readonly changes: readonly RecordCommit[];
  /** Those that no later pass has to look at. */
  readonly handled: readonly RecordEntity[];
}

export function planGuestImport(ground: ImportGround): ImportPlan {
  const { repository, scope, rejected, photosHere, typedNotes, isOpen, givenOf } = ground;
  const { store } = repository;
  const own = store.loadedRecords(scope);
  const active = [...store.loadedRecords(guestScope).values()].filter(
    ({ lifecycle }) => lifecycle === 'active',
  );
  const entries = active.filter(({ kind }) => kind === 'entry').map(({ id }) => id);
  const wanted = withReferring(entries, active, owners);
  const notes = new CardNotes(own, store.now());

  const imported: RecordEntity[] = [];
  const changes: RecordCommit[] = [];
  const handled: RecordEntity[] = [];
  const blocked = new Set(rejected);
  for (const guest of active) {
    const { id, kind } = guest;
    if (!wanted.has(id) || rejected.has(id) || !importableKinds.has(kind)) continue;
    const copy = own.get(id);
    const isShared = copy?.lifecycle === 'active';
    if (!isOpen(guest)) {
      if (!isShared) blocked.add(id);
      continue;
    }
    if (!copy && kind === 'attachment' && !photosHere.has(textOf(guest.payload.assetId) ?? ''))
      continue;
    handled.push(guest);
    const given = givenOf(guest);
    if (copy && !isShared) blocked.add(id);
    else if (isNoteOfCard(guest)) {
      const isTyped = typedNotes.has(id);
      const change = notes.take({ guest, own: copy, given, isTyped });
      if (change === 'isNew') imported.push(guest);
      else if (change) changes.push(change);
    } else if (copy) changes.push(...changesOf(repository, scope, { guest, own: copy, given }));
    else imported.push(guest);
  }
  const left = withReferring(blocked, imported, references);
  const isFree = ({ id }: RecordEntity) => !left.has(id);
  return { imported: imported.filter(isFree), handled: handled.filter(isFree), changes };
}
