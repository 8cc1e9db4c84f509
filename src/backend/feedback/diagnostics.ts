/*
 * Gathers facts about the app, the device and the installation into one flat JSON record to go
 * along with a feedback message. The system is asked first and the errors are read after it has
 * answered, so errors logged during that wait are included. If the system can't be asked, the
 * whole call rejects.
 */
import type { JsonObject } from '#base/json.ts';
import type { AppPackage } from '#platform/app-package.ts';
import type { InstallChannel } from '#platform/app-store.ts';
import type { DeviceSystem } from '#platform/device-system.ts';
import type { InstallInfo } from '../telemetry/install-info.ts';
import type { RecentError } from '../telemetry/recent-error-log.ts';

/** What helps the makers to understand a message. */
export interface Diagnostics extends JsonObject {
  readonly appVersion: string;
  readonly build: number;
  readonly platform: DeviceSystem['name'];
  readonly osVersion?: string;
  readonly channel: InstallChannel;
  readonly installSource?: string;
  readonly gms?: boolean;
  readonly recentErrors?: readonly RecentError[];
}

export interface DiagnosticsSources {
  readonly app: AppPackage;
  readonly system: () => Promise<DeviceSystem>;
  readonly channel: InstallChannel;
  readonly install: InstallInfo;
  readonly recentErrors: () => readonly RecentError[];
}

export async function buildDiagnostics({
  app,
  system,
  channel,
  install,
  recentErrors,
}: DiagnosticsSources): Promise<Diagnostics> {
  const { name, version } = await system();
  const errors = recentErrors();
  // An empty version or error list leaves its member out, whereas `installSource` and `gms` may be
  // present as `undefined`, which `JSON.stringify` drops.
  return {
    appVersion: app.version,
    build: app.buildNumber,
    platform: name,
    ...(version && { osVersion: version }),
    channel,
    installSource: install.installSource,
    gms: install.gms,
    ...(errors.length > 0 && { recentErrors: errors }),
  };
}
