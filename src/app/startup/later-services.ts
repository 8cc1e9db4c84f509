import type { LinkSource } from '#platform/app-links.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

interface Stores {
  readonly preferences: PreferencesStore;
  readonly settings: AppSettings;
  readonly inbox: InboxStore;
}

/**
 * What start-up asks of services that come later, no more. Each member goes when the service
 * itself is there for the steps to call.
 */
export interface LaterServices {
  openNotifications(
    stores: Stores,
  ): Promise<{ readonly taps: LinkSource; start(followUp: Promise<void> | undefined): void }>;
  startNatalSync(settings: AppSettings): void;
}

const noLinks: LinkSource = { listen: () => () => {} };

export const laterServices: LaterServices = {
  openNotifications: async () => ({ taps: noLinks, start() {} }),
  startNatalSync() {},
};
