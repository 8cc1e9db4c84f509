/*
 * Draws the settings page for reminders: the state of the system’s permission on top, then the
 * kinds of reminder, then the quiet hours. Switch values are read from the preferences on each
 * render and a subscription brings the next render, so the page keeps no copy of its own. The
 * permission, which comes from the reminders service, decides both whether the switches can be
 * used and which form the system section takes.
 */
import { useEffect } from 'react';
import { logSettingChange } from '#base/usage-log.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { NoticePermission } from '#platform/notice-permission.ts';
import { keepChange } from '#services/keep-change.ts';
import type { Reminders } from '#services/reminders.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useLayers } from '#ui/pages/layer-host.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import { dailyReminderTimeLabel } from './daily-time.ts';
import { DailyReminderTimePage } from './daily-time-page.tsx';
import {
  dailyMinutesIn,
  isNotifyOptedIn,
  isReminderOn,
  markNotifyOptedIn,
  type ReminderSwitch,
  turnReminder,
} from './reminder-prefs.ts';
import { changePermission } from './system-settings.tsx';

/** Whether and of what the app may remind people. */
export default function NotificationSettingsPage() {
  const { reminders } = useServices();
  // Without a reminders service the page stays blank. The check sits out here so that the inner
  // component can call its hooks unconditionally, with a service that is surely there.
  return reminders && <NotificationSettings reminders={reminders} />;
}

function NotificationSettings({ reminders }: { readonly reminders: Reminders }) {
  const text = useText();
  const layers = useLayers();
  const { settings } = useServices();
  const { preferences } = settings;
  // The preferences are read plainly during the render; without this subscription a turned switch
  // would go on showing its old value.
  useListenable(preferences.changes);
  const permission = useValue(reminders.permission);
  const isOn = permission === 'granted';
  // 'home screen only' counts as possible too, so the switches then ask for system notifications
  // instead of saying that there are none.
  const canBeOn = permission !== 'not available';
  // Runs once when the page opens. `void` drops the promise, which React would otherwise take for
  // a cleanup function.
  useEffect(() => void reminders.runSerialized(), [reminders]);
  useEffect(() => {
    // Whoever allowed it elsewhere, and then looks in here, wants to be reminded.
    if (isOn && !isNotifyOptedIn(preferences)) void markNotifyOptedIn(preferences);
  }, [isOn, preferences]);

  // Undefined means that the rows can be used. The same text serves as the section’s footer, but
  // only while canBeOn: for 'not available' the system section above already shows that very
  // sentence.
  const unavailable = isOn
    ? undefined
    : text(canBeOn ? 'reminderNeedsSystemNotifications' : 'notificationsNotAvailable');
  // A plain function rather than a component: the name picks the preference as well as the entry
  // in switchNames, so the two cannot drift apart.
  const switchRow = (name: ReminderSwitch, title: FixedMessageKey, subtitle?: FixedMessageKey) => (
    <SettingsSwitchRow
      title={text(title)}
      subtitle={subtitle && text(subtitle)}
      value={isReminderOn(preferences, name)}
      unavailable={unavailable}
      testId={switchNames[name].testId}
      onChanged={async (isWanted) => {
        // The change is logged only once keepChange has answered with true, so a change that was
        // not kept leaves no trace in the usage log.
        if (await keepChange(turnReminder(preferences, name, isWanted)))
          logSettingChange(switchNames[name].usage, isWanted ? 'on' : 'off');
      }}
    />
  );
  const openTimes = () =>
    void pushAppPage(<DailyReminderTimePage />, { screen: 'notifyHour', stack: layers });
  return (
    <SettingsPage title={text('notificationsTitle')}>
      <SystemSection reminders={reminders} />
      <SettingsSection header={text('remindersTitle')} footer={canBeOn && unavailable}>
        {switchRow('daily', 'reminderKindDailyCard')}
        <SettingsNavRow
          title={text('reminderKindDoubleHour')}
          value={dailyReminderTimeLabel(text, dailyMinutesIn(preferences))}
          chevron
          unavailable={unavailable}
          testId="notify-hour"
          onTap={openTimes}
        />
        {switchRow('term', 'reminderKindSolarTerms')}
        {switchRow('event', 'reminderKindEvents')}
        {switchRow('release', 'reminderKindNewVersions')}
      </SettingsSection>
      <SettingsSection header={text('quietHoursTitle')}>
        {switchRow('nightQuiet', 'quietHoursOvernight', 'quietHoursOvernightSpan')}
      </SettingsSection>
    </SettingsPage>
  );
}

/**
 * switchRow looks up its name here, so a new ReminderSwitch needs an entry before it can have a
 * row. The constant may stand below the component, because rendering begins only after the whole
 * module has run.
 */
const switchNames = {
  daily: { testId: 'notify-daily', usage: 'notify_daily' },
  term: { testId: 'notify-term', usage: 'notify_term' },
  event: { testId: 'notify-event', usage: 'notify_event' },
  release: { testId: 'notify-release', usage: 'notify_release' },
  nightQuiet: { testId: 'notify-night', usage: 'notify_night_quiet' },
} as const;

/** What stands in the way on devices where no question can help. */
const obstacles: Partial<Record<NoticePermission, readonly FixedMessageKey[]>> = {
  'home screen only': [
    'notificationsFromHomeScreen',
    'homeScreenBeginsEmpty',
    'remindersWhileOpen',
  ],
  'not available': ['notificationsNotAvailable'],
};

/** How the device stands to it, and what it promises. */
function SystemSection({ reminders }: { readonly reminders: Reminders }) {
  const text = useText();
  const { notifications } = useServices().platform;
  // Read with the other hooks before the early return below: the permission can change between
  // renders, and React needs the same hooks in the same order each time.
  const permission = useValue(reminders.permission);
  const isOn = permission === 'granted';
  const obstacle = obstacles[permission];
  // This row has neither chevron nor onTap, since a tap could change nothing. For 'home screen
  // only' the three messages become one footer of three lines.
  if (obstacle)
    return (
      <SettingsSection footer={obstacle.map((key) => text(key)).join('\n')}>
        <SettingsNavRow
          title={text('systemNotificationsTitle')}
          value={text('notificationsOff')}
          testId="notify-system-row"
        />
      </SettingsSection>
    );
  // From here on the permission is granted or can be asked for. The row stays tappable when it is
  // on, though without the chevron, and the footer depends on whether reminders reach a closed
  // app.
  return (
    <SettingsSection
      footer={text(
        notifications.comesWhileClosed() ? 'remindersWhileClosed' : 'remindersWhileOpen',
      )}
    >
      <SettingsNavRow
        title={text('systemNotificationsTitle')}
        value={
          <span style={{ color: 'var(--accent)' }}>
            {text(isOn ? 'enabledOnStatus' : 'systemNotificationsOff')}
          </span>
        }
        chevron={!isOn}
        testId="notify-system-row"
        onTap={() => void changePermission(reminders, notifications)}
      />
    </SettingsSection>
  );
}
