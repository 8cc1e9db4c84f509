import { inSpareTime } from '#platform/spare-time.ts';
import type { AppServices } from '#services/services.ts';

/**
 * Computes the signs on the shelf once the screen is at rest, so that the Daybook finds them done:
 * after a start, for another account and with other words.
 */
export function computeKeptSigns({
  readings,
  settings,
}: Pick<AppServices, 'readings' | 'settings'>): () => void {
  const { repository } = readings;
  let stop = () => {};
  const begin = () => {
    stop();
    stop = inSpareTime((hasTime) => repository.computeAhead(settings.scope, hasTime));
  };
  begin();
  const stopListening = readings.changes.listen(begin);
  return () => {
    stopListening();
    stop();
  };
}
