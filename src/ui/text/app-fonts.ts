import { Notifier } from '#base/notifier.ts';
import { lettersIn } from './unicode-ranges.ts';

/** Tells when letters have changed their shape: whoever measured or drew text does it again. */
export const fontsArrived = new Notifier();

let arriving: RegExp | undefined;

/** Finds the texts that look new, for who has just heard of `fontsArrived`. */
export function newLetters(): (text: string) => boolean {
  const letters = arriving;
  return (text) => letters?.test(text) ?? true;
}

/** For who measured the element's own words: calls when they look new. Gives the call that ends it. */
export const ownLettersArrived = (element: Element, call: () => void): (() => void) =>
  fontsArrived.listen(() => {
    if (newLetters()(element.textContent)) call();
  });

// From the first script on: the page itself brings the first letters.
globalThis.document?.fonts.addEventListener('loadingdone', ({ fontfaces }) => {
  if (fontfaces.length === 0) return;
  arriving = lettersIn(fontfaces.map(({ unicodeRange }) => unicodeRange));
  fontsArrived.notify();
  arriving = undefined;
});

let faces: Promise<unknown> | undefined;

/** Brings the app's other faces after the first frame; until they are there, system faces show. */
export function loadAppFonts(): void {
  if (faces) return;
  faces = import('./app-fonts.css').catch(() => {
    faces = undefined;
  });
}

/** Fetches the letters of a text, so that it isn't painted in a system face first. */
export async function loadLetters(
  letters: string,
  families: readonly string[],
  weight = 400,
): Promise<void> {
  loadAppFonts();
  await faces;
  await Promise.allSettled(
    families.map((family) => document.fonts.load(`${weight} 16px "${family}"`, letters)),
  );
}
