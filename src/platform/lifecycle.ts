import { ValueNotifier } from '#base/notifier.ts';
import { followHiding, layDown } from './hand-over.ts';

/** `paused` while the app can't be seen. */
export type LifecycleState = 'resumed' | 'paused';

export interface Lifecycle {
  readonly state: ValueNotifier<LifecycleState>;
  /** Loads the app anew, as if it had been closed and opened; `handOver` tells what goes along. */
  restart(): void;
}

const page = globalThis.document as Document | undefined;
const readState = (): LifecycleState => (page?.hidden ? 'paused' : 'resumed');
const state = new ValueNotifier(readState());
page?.addEventListener('visibilitychange', () => {
  // Before anybody takes back what was under way.
  followHiding(page.hidden);
  state.value = readState();
});

export const browserLifecycle: Lifecycle = {
  state,
  restart() {
    layDown();
    location.reload();
  },
};
