import { loadLetters } from '#ui/text/app-fonts.ts';
import { plateRings } from '../../painters/plate-rings.ts';

/** So that the plate isn't drawn twice where the app's own faces lie at hand. */
export const loadPlateLetters = (): Promise<void> =>
  loadLetters(plateRings.flatMap(({ labels }) => labels).join(''), ['LXGW WenKai', 'Lora']);
