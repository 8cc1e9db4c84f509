import type { Text } from '#l10n/text.ts';
import { StoreError } from '#platform/store-error.ts';
import { PhotoStoreException } from '../photos/photo-store.ts';

/** What to tell somebody whose note or photo could not be kept, where the reason helps them. */
export function keepFailureText(text: Text, error: unknown): string | undefined {
  if (error instanceof StoreError && error.code === 'full') return text('storageFull');
  if (error instanceof PhotoStoreException && error.message === 'unsupported image')
    return text('feedbackImageUnreadable');
  return undefined;
}
