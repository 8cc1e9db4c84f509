import type { Lifecycle } from './lifecycle.ts';

const lastKey = 'tessavel_started_anew';
const tooSoonMs = 60_000;

interface LastTime {
  readonly nowMs: () => number;
  readonly read: () => number;
  readonly write: (atMs: number) => void;
}

const lastTimeInTab: LastTime = {
  nowMs: () => Date.now(),
  read: () => Number(sessionStorage.getItem(lastKey)),
  write: (atMs) => sessionStorage.setItem(lastKey, String(atMs)),
};

/**
 * Loads the app anew as soon as it is in front: it has lost something that only a new start brings
 * back. If that was so a moment ago, it waits until people come back, and never turns in a circle.
 */
export function startAnewInFront(
  { state, restart }: Lifecycle,
  { nowMs, read, write }: LastTime = lastTimeInTab,
): void {
  const start = () => {
    write(nowMs());
    restart();
  };
  const isTooSoon = nowMs() - read() < tooSoonMs;
  if (state.value === 'resumed' && !isTooSoon) {
    start();
    return;
  }
  const stop = state.listen(() => {
    if (state.value !== 'resumed') return;
    stop();
    start();
  });
}
