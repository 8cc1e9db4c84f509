import { Notifier } from '#base/notifier.ts';

/** Tells that the device has a network again, as far as a browser notices. */
export const networkReturned = new Notifier();

globalThis.addEventListener?.('online', () => networkReturned.notify());
