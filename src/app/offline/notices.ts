import { withinMs } from '#base/time-limit.ts';
import { addressOfTap, type TapMessage } from '#platform/notice-tap.ts';
import {
  browserNoticeTable,
  deviceClockText,
  noticeOptions,
  takeDue,
} from '#platform/planned-notices.ts';
import { soleUseName } from '#platform/sole-use.ts';

const longestAnswerMs = 5000;

/** While no page is open, the worker shows what became due since it was last awake. */
async function showDue({ registration }: ServiceWorkerGlobalScope): Promise<void> {
  for (const notice of await takeDue(browserNoticeTable, deviceClockText(Date.now())))
    await registration.showNotification(notice.title, noticeOptions(notice));
}

/** The one tab that runs the app, among all that show it. */
async function appWindow({ clients }: ServiceWorkerGlobalScope): Promise<WindowClient | undefined> {
  const windows = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (!navigator.locks) return windows[0];
  const { held = [] } = await navigator.locks.query();
  const owner = held.find(({ name }) => name === soleUseName)?.clientId;
  return windows.find(({ id }) => id === owner);
}

/** Whether the page took it; one that just starts, or hangs, doesn't answer. */
async function tell(window: WindowClient, message: TapMessage): Promise<boolean> {
  const { port1, port2 } = new MessageChannel();
  const answered = new Promise<true>((resolve) => {
    port1.onmessage = () => resolve(true);
  });
  window.postMessage(message, [port2]);
  return (await withinMs(answered, longestAnswerMs)) ?? false;
}

/** Brings the open app to the front and tells it, or else opens it at the place itself. */
async function followTap(worker: ServiceWorkerGlobalScope, payload: string): Promise<void> {
  const address = addressOfTap(payload, worker.location.origin);
  const window = await appWindow(worker);
  if (!window) {
    await worker.clients.openWindow(address);
    return;
  }
  await window.focus().catch(() => {});
  if (!(await tell(window, { tappedNotice: payload }))) await window.navigate(address);
}

/** Has the worker show notifications that are due, and follow the taps on them. */
export function followNotices(worker: ServiceWorkerGlobalScope): void {
  worker.addEventListener('periodicsync', (event) =>
    (event as ExtendableEvent).waitUntil(showDue(worker)),
  );
  worker.addEventListener('notificationclick', (event) => {
    event.notification.close();
    event.waitUntil(followTap(worker, String(event.notification.data)));
  });
}
