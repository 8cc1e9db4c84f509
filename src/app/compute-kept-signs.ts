import { afterKeptSigns } from '#services/kept-signs.ts';
import type { AppServices } from '#services/services.ts';

/**
 * Computes the signs on the shelf once the screen is at rest, so that the Daybook finds them done:
 * after a start, for another account and with other words.
 */
export function computeKeptSigns(services: Pick<AppServices, 'readings' | 'settings'>): () => void {
  let stop = () => {};
  const begin = () => {
    stop();
    stop = afterKeptSigns(services);
  };
  begin();
  const stopListening = services.readings.changes.listen(begin);
  return () => {
    stopListening();
    stop();
  };
}
