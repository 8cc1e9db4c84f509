import { ValueNotifier } from '#base/notifier.ts';

/** Whether the device has a network at all; whom it reaches over it, nobody can tell. */
export interface Network {
  readonly isThere: ValueNotifier<boolean>;
}

const isThere = new ValueNotifier(globalThis.navigator?.onLine ?? true);
for (const change of ['online', 'offline'])
  globalThis.window?.addEventListener(change, () => {
    isThere.value = navigator.onLine;
  });

export const browserNetwork: Network = { isThere };
