import { ValueNotifier } from '#base/notifier.ts';
import { RecentMap } from '#base/recent-map.ts';
import type { Color } from '../color/color.ts';
import { fontsArrived, newLetters } from './app-fonts.ts';
import { serifTextStyle } from './styles.ts';
import { type LineMeasure, layOutText, measureLine, type TextLayout } from './text-layout.ts';

/** Most labels stand twice, over their own shadow, and are measured once. */
const measures = new RecentMap<string, LineMeasure>(1024);
const layouts = new RecentMap<string, TextLayout>(1024);

function forget(): void {
  measures.clear();
  layouts.clear();
}

/** Goes up when the labels kept were dropped; owners of painters draw again. */
export const glyphCacheGeneration = new ValueNotifier(0);

interface LetterHistory {
  arrivals: number;
  changes: number;
}

/** What has come so far: each finds its letters. */
const arrivals: ((text: string) => boolean)[] = [];
const histories = new RecentMap<string, LetterHistory>(64);

/** How often a text has come to look new, for who keeps a picture of it. */
export function letterChanges(text: string): number {
  const history = histories.get(text, () => ({ arrivals: 0, changes: 0 }));
  for (const isNew of arrivals.slice(history.arrivals)) if (isNew(text)) history.changes += 1;
  history.arrivals = arrivals.length;
  return history.changes;
}

/** Faces come in many pieces, and few of them have letters that were drawn. */
fontsArrived.listen(() => {
  const isNew = newLetters();
  arrivals.push(isNew);
  const isNamedNew = (name: string) => isNew(name.slice(name.lastIndexOf('|') + 1));
  const forgotten = [layouts, measures].filter((known) => known.forgetEach(isNamedNew));
  if (forgotten.length > 0) glyphCacheGeneration.value += 1;
});

let pageLanguage: string | undefined;

/** Painters call this first: Chinese and Japanese pages write the same character differently. */
export function checkGlyphCacheLocale(): void {
  const language = document.documentElement.lang;
  if (language === pageLanguage) return;
  const first = pageLanguage === undefined;
  pageLanguage = language;
  if (first) return;
  arrivals.push(() => true);
  forget();
  queueMicrotask(() => {
    glyphCacheGeneration.value += 1;
  });
}

/** Latin letters and digits take the Latin serif, everything else the Chinese face. */
const looksLatin = (text: string): boolean =>
  text.charCodeAt(0) < 0x2e80 && /[A-Za-z0-9]/.test(text);

interface GlyphOptions {
  readonly latin?: boolean;
  readonly weight?: number;
}

const glyphStyle = (
  color: Color,
  text: string,
  size: number,
  { latin = looksLatin(text), weight = 400 }: GlyphOptions,
) => serifTextStyle(color, { size, latin, weight, letterSpacing: 0, height: 1 });

const nameOf = (
  text: string,
  size: number,
  { latin = looksLatin(text), weight = 400 }: GlyphOptions,
): string => `${size}|${weight}|${latin}|${text}`;

/** Takes most of the time of a label's first drawing. */
const measureGlyphs = (text: string, size: number, options: GlyphOptions = {}) =>
  measures.get(nameOf(text, size, options), () =>
    measureLine(text, glyphStyle(0, text, size, options)),
  );

/** The short labels of dials and plates, which are drawn on every frame. */
export const sharedGlyphLayout = (
  text: string,
  color: Color,
  size: number,
  options: GlyphOptions = {},
): TextLayout =>
  layouts.get(`${color}|${nameOf(text, size, options)}`, () =>
    layOutText(text, glyphStyle(color, text, size, options), measureGlyphs(text, size, options)),
  );
