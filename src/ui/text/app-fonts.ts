import { Notifier } from '#base/notifier.ts';
import { pause } from '#base/pause.ts';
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

/** Faces that arrive within that time are told together: much is drawn anew for them. */
const togetherMs = 50;
const untold: FontFace[] = [];

function tell(): void {
  arriving = lettersIn(untold.splice(0).map(({ unicodeRange }) => unicodeRange));
  fontsArrived.notify();
  arriving = undefined;
}

const asked = new Set<FontFace>();

/** Each face is asked, since Safari sends no event for them, and Firefox's leaves most out. */
function hearOfFaces(): void {
  for (const face of globalThis.document?.fonts ?? []) {
    if (asked.has(face)) continue;
    asked.add(face);
    face.loaded.then(
      () => untold.push(face) === 1 && setTimeout(tell, togetherMs),
      () => {},
    );
  }
}

// The page itself brings the first letters.
hearOfFaces();

/** Safari may know of the faces only a moment after their style sheet has come. */
async function hearOfOtherFaces(): Promise<void> {
  while (document.fonts.size === asked.size) await pause(50);
  hearOfFaces();
}

let faces: Promise<unknown> | undefined;

/** Brings the app's other faces after the first frame; until they are there, system faces show. */
export function loadAppFonts(): void {
  faces ??= import('./app-fonts.css').then(hearOfOtherFaces, () => {
    faces = undefined;
  });
}

/** Waits for letters that something drawn has asked for, until all who drew with others know. */
export async function askedLetters(): Promise<void> {
  // Safari calls it an error when a face takes long, which is still to come.
  const wanted = [...document.fonts].filter(({ status }) => status !== 'unloaded');
  await Promise.allSettled(wanted.map(({ loaded }) => loaded));
  await pause(togetherMs);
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
