import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { PermissionPlace } from '#platform/notice-permission.ts';
import type { Notifications } from '#platform/notifications.ts';
import type { Reminders } from '#services/reminders.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { PrimaryButton, SheetSubtitle, TitleText } from '#ui/sheets/sheet-controls.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import styles from './reminders.module.css';

const ways: Readonly<Record<PermissionPlace, FixedMessageKey>> = {
  'phone settings': 'notificationsInPhoneSettings',
  'app info': 'notificationsInAppInfo',
  'browser settings': 'notificationsInBrowserSettings',
  'beside address': 'notificationsBesideAddress',
};

function WayToSettings({ place }: { readonly place: PermissionPlace }) {
  const text = useText();
  const layer = useLayer();
  return (
    <div className={styles.way} data-testid="notify-way">
      <TitleText text={text('systemNotificationsTitle')} />
      <SheetSubtitle text={text(ways[place])} />
      <PrimaryButton label={text('okAction')} onTap={() => layer?.dismiss()} />
    </div>
  );
}

/** Says where people allow or refuse notifications, since no page can lead there. */
const openSystemNotificationSettings = (place: PermissionPlace): Promise<void> =>
  showPanelSheet<void>(<WayToSettings place={place} />, { screen: 'confirmAction' });

/** Has the browser ask, or tells where it keeps the answer. Only from within a tap. */
export async function changePermission(
  reminders: Reminders,
  notifications: Notifications,
): Promise<void> {
  if (notifications.permission() === 'default') await reminders.requestPermission();
  else return openSystemNotificationSettings(notifications.permissionPlace());
  // Some browsers put no question to people who have waved it away elsewhere.
  if (notifications.permission() === 'default')
    await openSystemNotificationSettings(notifications.permissionPlace());
}
