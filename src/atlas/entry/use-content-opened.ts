import { useEffect } from 'react';
import { type ContentKind, logContentOpen } from '#base/content-progress.ts';

/** Notes each entry that is opened. */
export function useContentOpened(kind: ContentKind, id: string): void {
  useEffect(() => logContentOpen(kind, id), [kind, id]);
}
