import { ValueNotifier } from '#base/notifier.ts';

/** Rises when what the home page shows may have changed: account, settings, place, guidance. */
export const sharedRevision = new ValueNotifier(0);

export function bumpSharedRevision(): void {
  sharedRevision.value += 1;
}
