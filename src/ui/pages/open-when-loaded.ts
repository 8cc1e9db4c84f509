import { onReturn } from '#platform/on-return.ts';
import { dismissToast, showToast } from '../sheets/toast.ts';
import { appBackLevels } from './layer-stack.ts';
import { movesSoFar } from './whereabouts.ts';

/** After this long, people wonder whether they were heard. */
const patienceMs = 10_000;

let latestRequest = 0;

/** Back calls off a page that is still on its way, instead of leaving the one that it was asked for on. */
const onItsWay = { leave: () => true };

function expectPage(): void {
  const levels = appBackLevels();
  levels.remove(onItsWay);
  levels.open(onItsWay);
}

/**
 * Opens a page once its files are there; meanwhile the old one stays. Only the page asked for last
 * opens, and whoever has gone elsewhere in the meantime isn't brought back. Gives what `open` does,
 * or nothing when it came to nothing.
 */
export async function openWhenLoaded<Module, Result>(
  name: string,
  load: () => Promise<Module>,
  open: (module: Module) => Result | Promise<Result>,
): Promise<Result | undefined> {
  latestRequest += 1;
  const request = latestRequest;
  const movesBefore = movesSoFar();
  const isStillWanted = () => latestRequest === request && movesSoFar() === movesBefore;

  let nextTry: Promise<Result | undefined> | undefined;
  let offer: number | undefined;
  const offerAnotherTry = () =>
    new Promise<void>((resolve) => {
      if (!isStillWanted()) return resolve();
      const tryAgain = () => {
        nextTry = openWhenLoaded(name, load, open);
      };
      const stopWaiting = onReturn(() => {
        if (!isStillWanted()) return;
        tryAgain();
        if (offer !== undefined) dismissToast(offer);
      });
      offer = showToast((text) => text('pageLoadFailed'), {
        durationMs: 6000,
        actionLabel: (text) => text('tryAgainButton'),
        onAction: tryAgain,
        onDismissed() {
          stopWaiting();
          resolve();
        },
      });
    });

  expectPage();
  const impatience = setTimeout(offerAnotherTry, patienceMs);
  const module = await load().catch((error) => {
    console.warn(`The page ${name} did not load:`, error);
  });
  clearTimeout(impatience);
  if (latestRequest === request) appBackLevels().remove(onItsWay);
  if (module === undefined) await offerAnotherTry();
  else if (isStillWanted()) {
    // It came after all.
    if (offer !== undefined) dismissToast(offer);
    return open(module);
  }
  return nextTry;
}
