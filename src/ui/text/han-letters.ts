import { ValueNotifier } from '#base/notifier.ts';

function drawn(letter: string): string {
  const canvas = new OffscreenCanvas(24, 24);
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  pen.font = '20px sans-serif';
  pen.fillText(letter, 2, 20);
  return pen.getImageData(0, 0, 24, 24).data.join();
}

/** Whether the device has no Chinese letters of its own. Nearly all have them. */
export const deviceLacksHanLetters = new ValueNotifier(false);

/** Such a device draws every character as the same box. To find out takes a while. */
export function tryHanLetters(): void {
  deviceLacksHanLetters.value = drawn('汉') === drawn('永');
}
