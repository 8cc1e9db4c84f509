import { browserLifecycle, type Lifecycle } from './lifecycle.ts';

export interface WakeLock {
  /** Where the device can't or won't keep its screen on, nothing happens. */
  keepScreenOn(isWanted: boolean): void;
}

/** One hold on the screen, which a browser may end by itself. */
interface ScreenHold extends EventTarget {
  release(): Promise<void>;
}

const retryMs = 5000;

/** Holds the screen as long as that is wanted: a browser lets go whenever the page is hidden. */
export function wakeLockBy(
  request: () => Promise<ScreenHold>,
  { state }: Pick<Lifecycle, 'state'>,
): WakeLock {
  let isWanted = false;
  let hold: ScreenHold | undefined;
  let isAsking = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const letGo = () => {
    const held = hold;
    hold = undefined;
    void held?.release().catch(() => {});
  };
  const takeSoon = () => {
    clearTimeout(timer);
    timer = setTimeout(take, retryMs);
  };
  async function take(): Promise<void> {
    if (!isWanted || hold || isAsking || state.value !== 'resumed') return;
    isAsking = true;
    try {
      const taken = await request();
      hold = taken;
      taken.addEventListener('release', () => {
        if (hold !== taken) return;
        hold = undefined;
        takeSoon();
      });
    } catch {
      // The page has just been hidden, or the battery is nearly empty.
      takeSoon();
    }
    isAsking = false;
    if (!isWanted) letGo();
  }

  state.listen(() => void take());
  return {
    keepScreenOn(wanted) {
      if (wanted === isWanted) return;
      isWanted = wanted;
      if (wanted) void take();
      else {
        clearTimeout(timer);
        letGo();
      }
    },
  };
}

const none: WakeLock = { keepScreenOn() {} };

export const browserWakeLock: WakeLock =
  'wakeLock' in (globalThis.navigator ?? {})
    ? wakeLockBy(() => navigator.wakeLock.request('screen'), browserLifecycle)
    : none;
