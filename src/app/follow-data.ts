import { bumpAllRevisions, bumpRecordRevisions } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';

/** Tells the pages of changed settings and records, wherever the change was made. */
export function followData({ appearance, readings, settings }: AppServices): () => void {
  const stopSettings = settings.settingsRevision.listen(() => {
    bumpAllRevisions();
    appearance.followSettings();
  });
  const stopReadings = readings.changes.listen(bumpRecordRevisions);
  return () => {
    stopSettings();
    stopReadings();
  };
}
