import { loadLetters } from '#ui/text/app-fonts.ts';
import { heartWords } from '../../painters/cast-dial-plate.ts';
import { plateRings } from '../../painters/plate-rings.ts';
import type { DialFaceTexts } from './cast-dial.ts';

/** So that the plate isn't drawn twice where the app's own faces lie at hand. */
export function loadPlateLetters({ signName = '' }: DialFaceTexts): Promise<void> {
  const letters = [...plateRings.flatMap(({ labels }) => labels), ...heartWords, signName];
  return loadLetters(letters.join(''), ['LXGW WenKai', 'Lora']);
}
