import { useEffect, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import type { SyncStatus } from '#store/sync/sync-states.ts';
import { useValue } from '#ui/use-value.ts';

/** There is a pass every minute, and most are over before anybody could read of them. */
const shortPassMs = 800;

/** How the sync of the account stands; a pass shows once it takes its time. */
export function useSyncStatus(): SyncStatus {
  const { accountScope } = useServices();
  const { sync } = useValue(accountScope.current).members;
  const status = useValue(sync.status);
  const isPassing = status.phase === 'syncing';
  const [shown, setShown] = useState<SyncStatus>(isPassing ? { ...status, phase: 'idle' } : status);
  useEffect(() => {
    if (!isPassing) return setShown(status);
    const timer = setTimeout(() => setShown(status), shortPassMs);
    return () => clearTimeout(timer);
  }, [status, isPassing]);
  return isPassing ? shown : status;
}
