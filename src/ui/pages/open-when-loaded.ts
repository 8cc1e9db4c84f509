import { showToast } from '../sheets/toast.ts';
import { appBackLevels } from './layer-stack.ts';

let wanted: string | undefined;

/**
 * Opens a page once its files are there; meanwhile the old one stays. Asking for it again changes
 * nothing, and whoever has gone elsewhere in the meantime isn't brought back.
 */
export async function openWhenLoaded<Module>(
  name: string,
  load: () => Promise<Module>,
  open: (module: Module) => void,
): Promise<void> {
  if (wanted === name) return;
  wanted = name;
  const openBefore = appBackLevels().count;
  const isStillWanted = () => wanted === name && appBackLevels().count === openBefore;
  try {
    const module = await load();
    if (isStillWanted()) open(module);
  } catch (error) {
    console.warn(`The page ${name} did not load:`, error);
    if (isStillWanted()) offerAnotherTry(() => void openWhenLoaded(name, load, open));
  } finally {
    if (wanted === name) wanted = undefined;
  }
}

function offerAnotherTry(tryAgain: () => void): void {
  showToast((text) => text('pageLoadFailed'), {
    durationMs: 6000,
    actionLabel: (text) => text('tryAgainButton'),
    onAction: tryAgain,
  });
}
