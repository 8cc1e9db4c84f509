import { useEffect } from 'react';
import { logUsage } from '#base/usage-log.ts';

/** Notes each entry that is opened; what it says of a birth is nobody's business. */
export function useContentOpened(kind: 'hexagram' | 'term' | 'natal', id: string): void {
  useEffect(() => logUsage('content_open', kind === 'natal' ? { kind } : { kind, id }), [kind, id]);
}
