/*
 * Turns the browser's fold and window-segment signals into one value that others can listen to. A
 * snapshot is taken as the module loads and again on each posture change or resize. That the
 * device has ever been folded is kept in the startup texts, so a later start knows it even while
 * the device lies flat.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { browserStartupTexts, type StartupTexts } from './startup-texts.ts';

/** How a device that bends is held. */
export interface Posture {
  readonly isFolded: boolean;
  /** The window lies on so many screens, or parts of one. */
  readonly segmentCount: number;
  /** Browsers don't tell of it before it was folded for the first time. */
  readonly canFold: boolean;
}

export interface DevicePosture {
  readonly state: ValueNotifier<Posture>;
}

interface FoldingWindow {
  readonly viewport?: { readonly segments?: readonly DOMRect[] | null };
}

interface FoldingNavigator {
  readonly devicePosture?: EventTarget & { readonly type: string };
}

const posture = () => (globalThis.navigator as FoldingNavigator | undefined)?.devicePosture;

export const isFolded = (): boolean => posture()?.type === 'folded';

export const onFold = (call: () => void): void => posture()?.addEventListener('change', call);

export const viewportSegments = (): readonly DOMRect[] =>
  (globalThis as FoldingWindow).viewport?.segments ?? [];

const foldsKey = 'tessavel_device_folds';

/**
 * Runs while the module loads: a read that throws would otherwise make every import of it fail.
 */
function foldedBefore(texts: StartupTexts): boolean {
  try {
    return texts.read(foldsKey) !== undefined;
  } catch {
    return false;
  }
}

function openPosture(texts: StartupTexts): DevicePosture {
  let canFold = posture() !== undefined && foldedBefore(texts);
  const read = (): Posture => {
    if (isFolded() && !canFold) {
      canFold = true;
      texts.write(foldsKey, 'yes');
    }
    // No segments still means one window, so the count is never below 1.
    return { isFolded: isFolded(), segmentCount: Math.max(1, viewportSegments().length), canFold };
  };
  const state = new ValueNotifier(read());
  const follow = () => {
    const [next, last] = [read(), state.value];
    // `canFold` needs no comparison: it only turns true in a read that also finds the device newly
    // folded.
    const isSame = next.isFolded === last.isFolded && next.segmentCount === last.segmentCount;
    if (!isSame) state.value = next;
  };
  if (posture()) {
    onFold(follow);
    globalThis.addEventListener('resize', follow);
  }
  return { state };
}

export const browserPosture: DevicePosture = openPosture(browserStartupTexts);
