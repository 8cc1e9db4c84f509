import type { Text } from '#l10n/text.ts';
import { StoreError, type StoreErrorCode } from '#platform/store-error.ts';
import { PhotoStoreException } from '../photos/photo-store.ts';

const storeReasons: Partial<Record<StoreErrorCode, 'storageFull' | 'keepingClosed'>> = {
  full: 'storageFull',
  read_only: 'keepingClosed',
};

/** What to tell somebody whose cast, note or photo could not be kept, where the reason helps them. */
export function keepFailureText(text: Text, error: unknown): string | undefined {
  const reason = error instanceof StoreError ? storeReasons[error.code] : undefined;
  if (reason) return text(reason);
  if (error instanceof PhotoStoreException && error.message === 'unsupported image')
    return text('feedbackImageUnreadable');
  return undefined;
}
