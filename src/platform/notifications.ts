import { type Listenable, Notifier } from '#base/notifier.ts';
import { Alarm } from './alarm.ts';
import {
  listenToPermission,
  type NoticePermission,
  noticePermission,
  type PermissionPlace,
  permissionPlace,
} from './notice-permission.ts';
import { type TapMessage, tapField } from './notice-tap.ts';
import { firstPageAddress } from './page-address.ts';
import {
  browserNoticeTable,
  deviceClockText,
  noticeOptions,
  type PlannedNotice,
  replacePlanned,
} from './planned-notices.ts';
import { browserSoleUse } from './sole-use.ts';
import { activeRegistration, askToBeWoken, handToBrowser, keepsTime } from './timed-notices.ts';

export interface NoticeTap {
  readonly payload: string;
  /** The app was opened for it, at the address that it leads to. */
  readonly hasOpenedApp: boolean;
}

/**
 * Notifications at given times, in the first of three ways that the browser has: it keeps the time
 * itself, it wakes the app's worker now and then, or the open app shows them.
 */
export interface Notifications {
  permission(): NoticePermission;
  permissionPlace(): PermissionPlace;
  /** Only from within a tap, and before anything is awaited: a browser asks once. */
  askPermission(): Promise<boolean>;
  /** Whether they come in time also while the app is closed: a worker that is woken may be late. */
  comesWhileClosed(): boolean;
  /** In place of all earlier plans. Gives what became due today and nobody has shown. */
  plan(notices: readonly PlannedNotice[]): Promise<readonly PlannedNotice[]>;
  show(notice: PlannedNotice): Promise<void>;
  /** Tells when one is due, and when the permission may be another. */
  readonly wakings: Listenable;
  listenToTaps(onTap: (tap: NoticeTap) => void): void;
}

function openBrowserNotifications(): Notifications {
  const wakings = new Notifier();
  const wake = () => wakings.notify();
  const alarm = new Alarm(wake);
  listenToPermission(wake);
  return {
    wakings,
    permission: noticePermission,
    permissionPlace,
    askPermission: async () => (await Notification.requestPermission()) === 'granted',
    comesWhileClosed: keepsTime,
    async plan(notices) {
      if (keepsTime()) {
        await handToBrowser(notices);
        return [];
      }
      const due = await replacePlanned(browserNoticeTable, notices, deviceClockText(Date.now()));
      alarm.set(notices[0]?.when);
      askToBeWoken(notices.length > 0).catch(() => {});
      return due;
    },
    async show(notice) {
      const registration = await activeRegistration();
      await registration.showNotification(notice.title, noticeOptions(notice));
    },
    listenToTaps(onTap) {
      const payload = firstPageAddress().searchParams.get(tapField);
      if (payload) onTap({ payload, hasOpenedApp: true });
      navigator.serviceWorker?.addEventListener('message', ({ data, ports }) => {
        const { tappedNotice } = (data ?? {}) as Partial<TapMessage>;
        if (tappedNotice === undefined || !browserSoleUse.isOurs()) return;
        ports[0]?.postMessage(true);
        onTap({ payload: tappedNotice, hasOpenedApp: false });
      });
    },
  };
}

export const browserNotifications: Notifications = openBrowserNotifications();

/** For where nothing may stay: then nothing can be planned. */
export const noNotifications: Notifications = {
  wakings: new Notifier(),
  permission: () => 'not available',
  permissionPlace: () => 'beside address',
  askPermission: async () => false,
  comesWhileClosed: () => false,
  plan: async () => [],
  show: async () => {},
  listenToTaps() {},
};
