import { withinMs } from '#base/time-limit.ts';

/** Whether there is still time before something else needs the page. */
export type HasTime = () => boolean;

const sliceMs = 8;
const pauseMs = 50;

/** Does work in short slices while nothing else happens, until it says that it is done. */
export function inSpareTime(work: (hasTime: HasTime) => boolean): () => void {
  let cancel: () => void;
  const plan = () => {
    // Not every browser tells when it has nothing to do.
    if (typeof requestIdleCallback === 'function') {
      const id = requestIdleCallback(go);
      cancel = () => cancelIdleCallback(id);
    } else {
      const timer = setTimeout(go, pauseMs);
      cancel = () => clearTimeout(timer);
    }
  };
  const go = () => {
    // Whatever comes meanwhile, such as an answer of the database, waits no longer than that.
    const endMs = performance.now() + sliceMs;
    if (!work(() => performance.now() < endMs)) plan();
  };
  plan();
  return () => cancel();
}

let standUp = () => {};
/** Ends with the last piece of work that waits for the start. */
let lastWork = new Promise<void>((resolve) => {
  standUp = resolve;
});

let lastParts: Promise<unknown> = Promise.resolve();
const partLimitMs = 1500;

/** The first screen isn't whole without this, though it can be seen and touched before. */
export function belongsToStart(part: Promise<unknown>, limitMs = partLimitMs): void {
  lastParts = Promise.all([lastParts, withinMs(part, limitMs)]);
}

/** The first screen can be seen and touched: what `afterStart` holds back may begin once it is whole. */
export const startIsOver = (): void => void lastParts.then(standUp, standUp);

/** Does work that the first screen can do without: one piece after the other, in spare time. */
export function afterStart(work: () => unknown): void {
  lastWork = lastWork.then(
    () =>
      new Promise((resolve) => {
        inSpareTime(() => {
          // What fails in it is its own affair, and what it waits for holds up nobody.
          void (async () => work())().catch(() => {});
          resolve();
          return true;
        });
      }),
  );
}
