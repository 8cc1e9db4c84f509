import type { AppSettings } from '#store/settings/app-settings.ts';

/**
 * What start-up asks of services that come later, no more. Each member goes when the service
 * itself is there for the steps to call.
 */
export interface LaterServices {
  startNatalSync(settings: AppSettings): void;
}

export const laterServices: LaterServices = {
  startNatalSync() {},
};
