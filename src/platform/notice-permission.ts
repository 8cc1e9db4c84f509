import { isInstalled } from './app-package.ts';
import { isAppleTouch } from './device-system.ts';

/**
 * Some phones let an app notify only once it stands on the home screen, where it begins without what
 * the browser has kept.
 */
export type NoticePermission =
  'granted' | 'denied' | 'default' | 'home screen only' | 'not available';

/** Where people change their mind about it: no page can open that for them. */
export type PermissionPlace = 'phone settings' | 'app info' | 'browser settings' | 'beside address';

export function noticePermission(): NoticePermission {
  if (typeof Notification === 'function' && navigator.serviceWorker) return Notification.permission;
  return isAppleTouch() && !isInstalled() ? 'home screen only' : 'not available';
}

export function permissionPlace(): PermissionPlace {
  const { userAgent } = navigator;
  if (isAppleTouch()) return 'phone settings';
  if (/Android/.test(userAgent)) return isInstalled() ? 'app info' : 'beside address';
  return /Safari/.test(userAgent) && !/Chrom/.test(userAgent)
    ? 'browser settings'
    : 'beside address';
}

/** False also where the browser doesn't know what is asked for. */
export async function isGranted(name: string): Promise<boolean> {
  try {
    const { state } = await navigator.permissions.query({ name: name as PermissionName });
    return state === 'granted';
  } catch {
    return false;
  }
}

/** Some browsers let people change it beside the address, without leaving the page. */
export function listenToPermission(onChange: () => void): void {
  globalThis.navigator?.permissions
    ?.query({ name: 'notifications' })
    .then((status) => status.addEventListener('change', onChange))
    .catch(() => {});
}
