/*
 * Logs an opening from an effect, again whenever kind, id or layer changes; a missing layer counts
 * as not personal.
 */
import { useEffect } from 'react';
import { type ContentKind, logContentOpen } from '#services/content-progress.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';

/** Notes each entry that is opened. */
export function useContentOpened(kind: ContentKind, id: string): void {
  const layer = useLayer();
  useEffect(() => {
    if (!layer?.isPersonal) logContentOpen(kind, id);
  }, [kind, id, layer]);
}
