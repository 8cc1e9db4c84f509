import { showSignsReturnedToast } from '#reading/wash/signs-returned-toast.ts';
import type { AppServices } from '#services/services.ts';

/** Says so when a pass has put signs back on the shelf of whoever uses the app. */
export const followReturnedSigns = ({ readings }: AppServices): (() => void) =>
  readings.returned.listen(() => showSignsReturnedToast(readings.returned.value));
