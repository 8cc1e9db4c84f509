/*
 * Ties the name of each settings subpage to its screen id, its title and the component that draws
 * it. A list of settings can look up a row's page here by name and render it without props,
 * whatever the page needs. Pages that need something fetch it themselves or, like the two from
 * other rooms, are drawn through the view of their route.
 */
import type { ComponentType } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { type PlainRouteName, RouteView } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import { AccountPage } from '../account/account-page.tsx';
import { AboutPage } from './about-page.tsx';
import { BackupPage } from './backup-page.tsx';
import { CalendarPage } from './calendar-page.tsx';
import { FontPage } from './font-page.tsx';
import { LanguagePage } from './language-page.tsx';
import { SkinPage } from './skin-page.tsx';
import { SoundSettingsPage } from './sound-settings.tsx';

export interface Subpage {
  readonly screen: ScreenId;
  readonly title: FixedMessageKey;
  /**
   * Rendered without props, so a page that takes some needs a wrapper such as the one for sounds
   * below.
   */
  readonly Page: ComponentType;
  /** Of a page from another room, which opens by its name where it isn't beside the list. */
  readonly route?: PlainRouteName;
}

/**
 * Hands over the services as props, since the table can't pass any.
 */
function SoundPage() {
  const { settings, sound } = useServices();
  return <SoundSettingsPage settings={settings} sound={sound} />;
}

/**
 * The name given here is the same as `route` in the table entry; the two have to be changed
 * together.
 */
const NotificationsPage = () => <RouteView name="notifications" />;
const StandbyPage = () => <RouteView name="standby" />;

/** The pages behind the rows of the list. */
export const subpages = {
  account: { screen: 'settingsAccount', title: 'accountTitle', Page: AccountPage },
  skin: { screen: 'settingsSkin', title: 'finishTitle', Page: SkinPage },
  font: { screen: 'settingsFont', title: 'typefaceTitle', Page: FontPage },
  language: { screen: 'settingsLanguage', title: 'languageTitle', Page: LanguagePage },
  sound: { screen: 'settingsSound', title: 'soundTitle', Page: SoundPage },
  calendar: { screen: 'settingsCalendar', title: 'calendarTitle', Page: CalendarPage },
  notifications: {
    screen: 'settingsNotify',
    title: 'notificationsTitle',
    Page: NotificationsPage,
    route: 'notifications',
  },
  standby: {
    screen: 'settingsStandby',
    title: 'standbyAndDesk',
    Page: StandbyPage,
    route: 'standby',
  },
  backup: { screen: 'settingsBackup', title: 'backupAndRestore', Page: BackupPage },
  about: { screen: 'settingsAbout', title: 'aboutProductTitle', Page: AboutPage },
} as const satisfies Readonly<Record<string, Subpage>>;

/**
 * Follows the keys of the table, which `as const satisfies` keeps as literal names: a new entry
 * widens this type by itself.
 */
export type SubpageName = keyof typeof subpages;
