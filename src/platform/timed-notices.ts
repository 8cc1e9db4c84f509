import { withinMs } from '#base/time-limit.ts';
import { isGranted } from './notice-permission.ts';
import { instantOfClockText, noticeOptions, type PlannedNotice } from './planned-notices.ts';

/** What only some browsers have: they show a notification at its time, or wake its worker. */
interface WakingRegistration extends ServiceWorkerRegistration {
  readonly periodicSync?: {
    register(tag: string, options: { readonly minInterval: number }): Promise<void>;
    unregister(tag: string): Promise<void>;
  };
}

interface TimedNotification extends Notification {
  readonly showTrigger?: object;
  readonly timestamp?: number;
}

type Trigger = new (instantMs: number) => object;

const wakingTag = 'notices';
const wakeEveryMs = 3_600_000;

/** At the first start the worker takes its time to come. */
const longestWaitMs = 20_000;

/** Phones take notifications from a page's worker only. */
export async function activeRegistration(): Promise<WakingRegistration> {
  const registration = await withinMs(navigator.serviceWorker.ready, longestWaitMs);
  if (!registration) throw new Error('No worker is there to show notifications');
  return registration;
}

/** Nothing where the browser doesn't take notifications for a given time. */
const timeTrigger = (): Trigger | undefined =>
  typeof Notification === 'function' && 'showTrigger' in Notification.prototype
    ? (globalThis as { readonly TimestampTrigger?: Trigger }).TimestampTrigger
    : undefined;

export const keepsTime = (): boolean => timeTrigger() !== undefined;

/** Has the browser show each at its time, in place of those it was given before. */
export async function handToBrowser(notices: readonly PlannedNotice[]): Promise<void> {
  const registration = await activeRegistration();
  const all = { includeTriggered: true } as GetNotificationOptions;
  const former: readonly TimedNotification[] = await registration.getNotifications(all);
  for (const notice of former)
    if (notice.showTrigger && (notice.timestamp ?? 0) > Date.now()) notice.close();
  const AtTime = timeTrigger()!;
  for (const notice of notices) {
    const showTrigger = new AtTime(instantOfClockText(notice.when));
    const options = { ...noticeOptions(notice), showTrigger };
    await registration.showNotification(notice.title, options);
  }
}

/** Whether the browser wakes the worker of an installed app now and then. */
const isWoken = async (): Promise<boolean> =>
  typeof ServiceWorkerRegistration === 'function' &&
  'periodicSync' in ServiceWorkerRegistration.prototype &&
  (await isGranted('periodic-background-sync'));

export async function askToBeWoken(isWanted: boolean): Promise<void> {
  if (!(await isWoken())) return;
  const { periodicSync } = await activeRegistration();
  if (isWanted) await periodicSync?.register(wakingTag, { minInterval: wakeEveryMs });
  else await periodicSync?.unregister(wakingTag);
}
