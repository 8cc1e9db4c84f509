import { bumpSharedRevision } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';

/** Tells the pages of changed settings, wherever the change was made. */
export const followData = ({ appearance, settings }: AppServices): (() => void) =>
  settings.settingsRevision.listen(() => {
    bumpSharedRevision();
    appearance.followSettings();
  });
