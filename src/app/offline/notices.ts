import { withinMs } from '#base/time-limit.ts';
import { addressOfTap, type TapMessage } from '#platform/notice-tap.ts';
import {
  browserNoticeTable,
  deviceClockText,
  noticeOptions,
  takeDue,
} from '#platform/planned-notices.ts';

/** Browsers let a worker bring a page to the front only right after a tap. */
const wakeAnswerMs = 300;
const longestAnswerMs = 5000;

/** While no page is open, the worker shows what became due since it was last awake. */
async function showDue({ registration }: ServiceWorkerGlobalScope): Promise<void> {
  for (const notice of await takeDue(browserNoticeTable, deviceClockText(Date.now())))
    await registration.showNotification(notice.title, noticeOptions(notice));
}

/** Gives the tab that runs the app, once it has taken the message. */
function tellApp(windows: readonly WindowClient[], message: TapMessage): Promise<WindowClient> {
  return new Promise((resolve) => {
    for (const window of windows) {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => resolve(window);
      window.postMessage(message, [port2]);
    }
  });
}

/** Brings the open app to the front and tells it, or else opens it at the place itself. */
async function followTap(worker: ServiceWorkerGlobalScope, payload: string): Promise<void> {
  const { clients, location } = worker;
  const address = addressOfTap(payload, location.origin);
  const windows = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  const [latest] = windows;
  if (!latest) {
    await clients.openWindow(address);
    return;
  }
  const told = tellApp(windows, { tappedNotice: payload });
  // Phones let a page in the background sleep: it answers once it is in front.
  const awake = await withinMs(told, wakeAnswerMs);
  await (awake ?? latest).focus().catch(() => {});
  if (!awake && !(await withinMs(told, longestAnswerMs))) await latest.navigate(address);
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
