import type { SignResult } from '#signs/engine/sign-result.ts';
import type { RecordRepository } from './record-repository.ts';
import { completedActions } from './sign-actions.ts';
import { entryNoteBody } from './sign-notes.ts';
import { signPhotoRefs } from './sign-photos.ts';

/** How many signs of a shelf were looked at. */
const ahead = new WeakMap<readonly SignResult[], number>();

/**
 * Reads the notes, photos and actions of signs that nobody has asked for yet while there is time;
 * tells whether all are read. The next call goes on from there.
 */
export function readAhead(
  repository: RecordRepository,
  scope: string,
  hasTime: () => boolean,
): boolean {
  const signs = repository.listShelfSigns(scope);
  let done = ahead.get(signs) ?? 0;
  while (done < signs.length && hasTime()) {
    const sign = signs[done++]!;
    entryNoteBody(repository, scope, sign.id);
    signPhotoRefs(repository, scope, sign.id);
    completedActions(repository, scope, sign);
  }
  ahead.set(signs, done);
  return done === signs.length;
}
