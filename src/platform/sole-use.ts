/**
 * The app runs in one tab at a time, since its database can't be shared. Who comes later asks the
 * other one to leave.
 */
export interface SoleUse {
  /** Whether this tab has the app to itself now. A page that is just closing is waited for. */
  begin(): Promise<boolean>;
  /** The same, once the other tab has left at our request; false when it doesn't answer. */
  takeOver(): Promise<boolean>;
  /** What to do when another tab asks; when it is through, the other one goes on. */
  onAsked(leave: () => Promise<void>): void;
}

type Message = 'anyone there?' | 'here' | 'please leave';

const name = 'tessavel';
/** Even a page that answered may be on its way out. */
const closingMs = 400;
const silenceMs = 5000;

const afterMs = (delayMs: number) =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, delayMs);
  });

export function openSoleUse(locks: LockManager, channel: BroadcastChannel): SoleUse {
  let letGo: (() => void) | undefined;
  let leave = async () => {};
  let hearAnswer = () => {};
  const say = (message: Message) => channel.postMessage(message);

  channel.onmessage = async ({ data }: MessageEvent<Message>) => {
    if (data === 'here') hearAnswer();
    if (!letGo) return;
    if (data === 'anyone there?') say('here');
    if (data === 'please leave') {
      const release = letGo;
      letGo = undefined;
      await leave().catch((error) => console.warn('The app was not left in good order:', error));
      release();
    }
  };

  /** Holds the lock until this tab is asked to leave, or goes. */
  async function hold(giveUp: Promise<unknown>): Promise<boolean> {
    const abort = new AbortController();
    void giveUp.then(() => abort.abort());
    return new Promise((resolve) => {
      const held = () =>
        new Promise<void>((release) => {
          letGo = release;
          resolve(true);
        });
      locks.request(name, { signal: abort.signal }, held).catch(() => resolve(false));
    });
  }

  return {
    begin() {
      const answered = new Promise<void>((resolve) => {
        hearAnswer = resolve;
      });
      say('anyone there?');
      return hold(Promise.race([answered.then(() => afterMs(closingMs)), afterMs(silenceMs)]));
    },
    takeOver() {
      say('please leave');
      return hold(afterMs(silenceMs));
    },
    onAsked(next) {
      leave = next;
    },
  };
}

/** Browsers too old for locks can't tell; there the database refuses the second tab. */
const unguarded: SoleUse = {
  begin: async () => true,
  takeOver: async () => true,
  onAsked() {},
};

export const browserSoleUse: SoleUse =
  typeof document !== 'undefined' && navigator.locks
    ? openSoleUse(navigator.locks, new BroadcastChannel(name))
    : unguarded;
