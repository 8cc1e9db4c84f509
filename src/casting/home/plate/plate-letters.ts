import { loadLetters } from '#ui/text/app-fonts.ts';
import { plateRings } from '../../painters/plate-rings.ts';

/** So that the plate needn't be drawn again for them. */
export const loadPlateLetters = (): Promise<void> =>
  loadLetters(plateRings.flatMap(({ labels }) => labels).join(''), ['LXGW WenKai', 'Lora']);
