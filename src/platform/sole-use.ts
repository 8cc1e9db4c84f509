import { pause } from '#base/pause.ts';
import { takeEarlyTurn } from './page-head.ts';

/**
 * The app runs in one tab at a time, since its database can't be shared. Who comes later waits in
 * line, or asks the other one to leave.
 */
export type TakeOver = 'done' | 'open elsewhere' | 'no answer';

export interface SoleUse {
  /** Whether this tab has it at the moment. */
  isOurs(): boolean;
  /** Whether this tab has the app to itself now. A page that is just closing is waited for. */
  begin(): Promise<boolean>;
  /** Completes once this tab has the app to itself, however long that takes. */
  wait(): Promise<void>;
  /** Asks the other tab to leave. A third one may get the app instead. */
  takeOver(): Promise<TakeOver>;
  /** Said once: what to do when another tab asks. When it is through, the other one goes on. */
  onAsked(leave: () => Promise<void>): void;
}

type Message = 'anyone there?' | 'here' | 'please leave';

/** Even a page that answered may be on its way out. */
const closingMs = 400;
const silenceMs = 5000;

/** A promise that others keep. */
function openTurn() {
  let come = () => {};
  const here = new Promise<void>((resolve) => {
    come = resolve;
  });
  return { here, come };
}

export function openSoleUse(locks: LockManager, channel: BroadcastChannel): SoleUse {
  let turn = openTurn();
  let place: AbortController | undefined;
  let letGo: (() => void) | undefined;
  let pauseTimer: ReturnType<typeof setTimeout> | undefined;
  /** Comes while the app starts: before that, nobody could leave it in good order. */
  let knowHow: SoleUse['onAsked'] = () => {};
  const leaving = new Promise<() => Promise<void>>((resolve) => {
    knowHow = resolve;
  });
  let hearAnswer = () => {};
  let isTakingOver = false;
  const say = (message: Message) => channel.postMessage(message);

  function keep(release: () => void): void {
    place = undefined;
    letGo = release;
    turn.come();
  }

  /** Holds the lock when its turn comes, until this tab is asked to leave, or goes. */
  function standInLine(): void {
    clearTimeout(pauseTimer);
    if (place || letGo) return;
    place = new AbortController();
    const hold = () => new Promise<void>(keep);
    locks.request(channel.name, { signal: place.signal }, hold).catch(() => {});
  }

  /** Lets another tab pass, which may have to load anew before it can take its place. */
  function stepBack(): void {
    place?.abort();
    place = undefined;
    pauseTimer = setTimeout(standInLine, silenceMs);
  }

  channel.onmessage = async ({ data }: MessageEvent<Message>) => {
    if (data === 'here') hearAnswer();
    if (data === 'anyone there?' && letGo) say('here');
    if (data !== 'please leave') return;
    const release = letGo;
    if (release) {
      letGo = undefined;
      turn = openTurn();
      await leaving
        .then((leave) => leave())
        .catch((error) => console.warn('The app was not left in good order:', error));
      release();
    }
    // Two that make room for each other would both be left without the app.
    if (release || !isTakingOver) stepBack();
  };

  /** Completes when the tab that has the app says so. */
  function askAround(): Promise<void> {
    const answered = new Promise<void>((resolve) => {
      hearAnswer = resolve;
    });
    say('anyone there?');
    return answered;
  }

  const isOurTurnBefore = (giveUp: Promise<unknown>) =>
    Promise.race([turn.here.then(() => true), giveUp.then(() => false)]);

  return {
    isOurs: () => letGo !== undefined,
    async begin() {
      const early = await takeEarlyTurn();
      if (early) {
        keep(early);
        // Whoever has asked before this script came waits for an answer.
        say('here');
        return true;
      }
      const answered = askAround();
      standInLine();
      return isOurTurnBefore(
        Promise.race([answered.then(() => pause(closingMs)), pause(silenceMs)]),
      );
    },
    wait: () => turn.here,
    async takeOver() {
      isTakingOver = true;
      say('please leave');
      standInLine();
      const isOurs = await isOurTurnBefore(pause(silenceMs));
      isTakingOver = false;
      if (isOurs) return 'done';
      const isHeld = askAround().then(() => 'open elsewhere' as const);
      return Promise.race([isHeld, pause(closingMs).then(() => 'no answer' as const)]);
    },
    onAsked: knowHow,
  };
}

/**
 * For tabs that share nothing. Browsers too old for locks can't tell whether they do; there the
 * database refuses the second tab.
 */
export const unguarded: SoleUse = {
  isOurs: () => true,
  begin: async () => true,
  wait: async () => {},
  takeOver: async () => 'done',
  onAsked() {},
};

export const browserSoleUse: SoleUse =
  typeof document !== 'undefined' && navigator.locks
    ? openSoleUse(navigator.locks, new BroadcastChannel('tessavel'))
    : unguarded;
