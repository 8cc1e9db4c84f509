import type { Text } from '#l10n/text.ts';
import { StoreError, type StoreErrorCode } from '#platform/store-error.ts';
import { PhotoStoreException } from '../photos/photo-store.ts';

/** How a full storage is told: only what was typed still stands there to be saved again. */
type FullStorage = 'storageFull' | 'noteStorageFull';

const reasonOf = (code: StoreErrorCode, full: FullStorage) =>
  ({ full, read_only: 'keepingClosed' as const, deleted: 'signInAccountDeleted' as const })[
    code as string
  ];

/** What to tell somebody whose cast, note or photo could not be kept, where the reason helps them. */
export function keepFailureText(
  text: Text,
  error: unknown,
  full: FullStorage = 'storageFull',
): string | undefined {
  const reason = error instanceof StoreError ? reasonOf(error.code, full) : undefined;
  if (reason) return text(reason);
  if (error instanceof PhotoStoreException && error.message === 'unsupported image')
    return text('feedbackImageUnreadable');
  return undefined;
}
