import { numberOf } from '#base/json.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { changedEntry, type RecordRepository } from './record-repository.ts';
import { isActionCompleted, toggledAction } from './sign-actions.ts';
import { ownTitleOf } from './sign-entries.ts';
import { bodyOf, editedNote, isNoteOfCard } from './sign-notes.ts';
import { photoAttachmentsOf, purgedPhoto } from './sign-photos.ts';

/** Names a removal until it is through. */
export const removalKeyPrefix = 'removal:';

/** What stood on a card when it was washed away, as its remover saw it. */
export interface Removal {
  readonly signId: string;
  readonly entryId: string;
  /** Its name and its notes. */
  readonly wordings: readonly string[];
  /** All else that was put to it. */
  readonly ids: readonly string[];
}

export function removalOf(
  repository: RecordRepository,
  scope: string,
  signId: string,
  /** What was being typed goes along. */
  typed = '',
): Removal | undefined {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return undefined;
  const children = repository.entryIndexOf(scope).children.of(entry.id);
  const notes = children.filter(isNoteOfCard);
  return {
    signId,
    entryId: entry.id,
    wordings: [readAs('entry', entry).title ?? '', typed.trim(), ...notes.map(bodyOf)],
    ids: children.filter((child) => !notes.includes(child)).map(({ id }) => id),
  };
}

/** All that stands on a card, also what screens have yet to hear of. */
function childrenNow({ store }: RecordRepository, scope: string, entryId: string): RecordEntity[] {
  return [...store.loadedRecords(scope).values()].filter(
    (record) => record.lifecycle === 'active' && glanceAt(record).entryId === entryId,
  );
}

/** Whether somebody has written, photographed or asked something there that the remover never saw. */
export function hasUnseen(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  { wordings, ids }: Removal,
): boolean {
  const { title = '' } = readAs('entry', entry);
  if (!wordings.includes(title) && title !== ownTitleOf(repository, scope, entry)) return true;
  return childrenNow(repository, scope, entry.id).some((child) => {
    if (isNoteOfCard(child)) return bodyOf(child) !== '' && !wordings.includes(bodyOf(child));
    const isQuestion = child.kind === 'message' && readAs('message', child).role === 'user';
    return (isQuestion || child.kind === 'attachment') && !ids.includes(child.id);
  });
}

/** Clears what the remover saw, and only that. Its entry and its snapshot stay. */
export function clearedCard(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  { wordings, ids }: Removal,
): readonly RecordCommit[] {
  const nowMs = repository.store.now();
  const children = childrenNow(repository, scope, entry.id);
  const isKnown = ({ id }: RecordEntity) => ids.includes(id);
  const notes = children.filter(
    (child) => isNoteOfCard(child) && bodyOf(child) !== '' && wordings.includes(bodyOf(child)),
  );
  const actions = children.filter(
    (child) => child.kind === 'action' && isKnown(child) && isActionCompleted(child),
  );
  const photos = photoAttachmentsOf(repository, scope, entry).filter(isKnown);
  const { favorite, title = '' } = readAs('entry', entry);
  const ownTitle = ownTitleOf(repository, scope, entry) ?? '';
  const changes = {
    ...(favorite && { favorite: false }),
    ...(title !== ownTitle && wordings.includes(title) && { title: ownTitle }),
    ...(numberOf(entry.payload.heading) !== undefined && { heading: null }),
  };
  const commits: readonly RecordCommit[] = [
    ...(Object.keys(changes).length > 0 ? [changedEntry(entry, changes, nowMs)] : []),
    ...notes.map((note) => editedNote(note, '', nowMs)),
    ...photos.map((photo) => purgedPhoto(photo, nowMs)),
    ...actions.map((action) => toggledAction(action, nowMs)),
  ];
  return commits.map(({ command, ...commit }) => ({
    ...commit,
    command: { ...command, clears: entry.id },
  }));
}
