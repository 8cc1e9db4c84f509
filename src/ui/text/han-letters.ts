function drawn(letter: string): string {
  const canvas = new OffscreenCanvas(24, 24);
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  pen.font = '20px sans-serif';
  pen.fillText(letter, 2, 20);
  return pen.getImageData(0, 0, 24, 24).data.join();
}

let answer: boolean | undefined;

/** Without letters of its own a device draws every Chinese character as the same box. */
export function deviceHasHanLetters(): boolean {
  answer ??= drawn('汉') !== drawn('永');
  return answer;
}
