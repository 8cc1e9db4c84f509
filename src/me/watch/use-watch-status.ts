import { useCallback, useEffect, useRef, useState } from 'react';
import type { WatchLink, WatchStatus } from '#platform/watch.ts';
import { useServices } from '#services/use-services.ts';

interface Watch {
  readonly status: WatchStatus | undefined;
  /** Asks the watch once more; only the latest answer counts. */
  readonly load: () => Promise<WatchStatus | undefined>;
}

/** What the watch says of itself, asked anew whenever people come back to the app. */
export function useWatchStatus(link: WatchLink, known?: WatchStatus): Watch {
  const { lifecycle } = useServices().platform;
  const [status, setStatus] = useState(known);
  const latest = useRef(0);
  const load = useCallback(async () => {
    latest.current += 1;
    const turn = latest.current;
    const answer = await link.status();
    if (turn === latest.current) setStatus(answer);
    return answer;
  }, [link]);
  useEffect(() => {
    if (!known) void load();
    const stop = lifecycle.state.listen(() => {
      if (lifecycle.state.value === 'resumed') void load();
    });
    return () => {
      latest.current += 1;
      stop();
    };
  }, [lifecycle, load, known]);
  return { status, load };
}
