import { graphemes } from '#base/graphemes.ts';
import { withinMs } from '#base/time-limit.ts';
import { fontsArrived, loadLetters } from '#ui/text/app-fonts.ts';
import type { Pen } from '#ui/text/text-layout.ts';

// A picture is kept for good: what it is written in has to be there before it is painted.

/** Letters under the list of families that they are set in. */
type Written = ReadonlyMap<string, ReadonlySet<string>>;

const familiesIn = (font: string): string => font.slice(font.indexOf('px ') + 3);

/** What a painting writes, also on sheets beside it, found out by painting it where nobody sees it. */
export function writtenIn(paint: (pen: Pen) => void): Written {
  const written = new Map<string, Set<string>>();
  const pens = OffscreenCanvasRenderingContext2D.prototype;
  const { fillText } = pens;
  pens.fillText = function (text) {
    const families = familiesIn(this.font);
    const letters = written.get(families) ?? new Set();
    written.set(families, letters);
    for (const letter of graphemes(text)) if (letter.trim()) letters.add(letter);
  };
  try {
    paint(new OffscreenCanvas(1, 1).getContext('2d')!);
  } finally {
    pens.fillText = fillText;
  }
  return written;
}

/** A silent network keeps nobody waiting for longer. */
const patienceMs = 15_000;

const here = new Set<string>();

/** Fetches a letter from the first family that has it; other ones are the device's own. */
async function fetchLetter(letter: string, families: readonly string[]): Promise<void> {
  for (const family of families) {
    const faces = await document.fonts.load(`16px "${family}"`, letter);
    if (faces.length > 0) return;
  }
}

async function fetchAll(written: Written): Promise<boolean> {
  const missing = [...written].flatMap(([list, letters]) =>
    [...letters].map((letter) => ({ list, letter })).filter((one) => !here.has(keyOf(one))),
  );
  if (missing.length === 0) return true;
  await loadLetters('', []);
  const ownFamilies = new Set([...document.fonts].map(({ family }) => bare(family)));
  const fetched = await Promise.allSettled(
    missing.map(async (one) => {
      const families = one.list.split(',').map(bare);
      await fetchLetter(
        one.letter,
        families.filter((family) => ownFamilies.has(family)),
      );
      here.add(keyOf(one));
    }),
  );
  const hasCome = ({ status }: PromiseSettledResult<void>) => status === 'fulfilled';
  // The browser tells so itself, but Safari only after the picture would have been painted.
  if (fetched.some(hasCome)) fontsArrived.notify();
  return fetched.every(hasCome);
}

const keyOf = ({ list, letter }: { readonly list: string; readonly letter: string }): string =>
  list + letter;

const bare = (family: string): string => family.trim().replaceAll('"', '');

/** Whether all letters are there, after whatever it took to fetch them. */
export const haveLetters = async (written: Written): Promise<boolean> =>
  (await withinMs(fetchAll(written), patienceMs)) ?? false;
