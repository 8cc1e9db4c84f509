import type { ClassicsLibrary } from '#backend/classics/classics-library.ts';
import type { LocalizedText } from '#backend/classics/classics-texts.ts';
import { isObject } from '#base/json.ts';
import { floorMod } from '#base/numbers.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import { solarTermIndexOf } from '#calendar/solar-terms.ts';
import type { DeskContent, DeskFrame } from '#services/desk-frame.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { buildTearPage } from '../tear-calendar/tear-page.ts';
import builtin from './passages.data.json' with { type: 'json' };

const scripts = ['zh-Hans', 'zh-Hant'] as const;
export type Script = (typeof scripts)[number];
export type InScripts = Readonly<Record<Script, string>>;

/** What the book is open at during a double-hour: the image of a hexagram, or a month's ordinance. */
export type BookPassage = {
  readonly hourBranch: number;
  readonly title: InScripts;
  readonly body: InScripts;
} & (
  | { readonly kind: 'image'; readonly hexagram: number }
  /** Both counted from 1. */
  | { readonly kind: 'month'; readonly month: number; readonly section: number }
);

const monthNames = [
  '孟春之月',
  '仲春之月',
  '季春之月',
  '孟夏之月',
  '仲夏之月',
  '季夏之月',
  '孟秋之月',
  '仲秋之月',
  '季秋之月',
  '孟冬之月',
  '仲冬之月',
  '季冬之月',
];

/** Of each month, from that of 立春 on: the twelve in which light grows and goes line by line. */
const sovereignHexagrams = [11, 34, 43, 1, 44, 33, 12, 20, 23, 2, 24, 19];

const inBoth = (write: (script: Script) => string): InScripts => ({
  'zh-Hans': write('zh-Hans'),
  'zh-Hant': write('zh-Hant'),
});

type Library = Pick<ClassicsLibrary, 'chapter'> | undefined;

/** The words of an edition that was read before and may be newer than the app's own. */
function wordsRead(
  library: Library,
  chapter: { readonly book: string; readonly chapter: string },
  anchor: string,
): LocalizedText | undefined {
  const sections = library?.chapter(chapter).current.value?.sections ?? [];
  const paragraphs = sections.flatMap((section) => section.paragraphs);
  return paragraphs.find((paragraph) => paragraph.anchor === anchor)?.text;
}

function imageOf(library: Library, hexagram: number): InScripts {
  const chapter = { book: 'zhouyi', chapter: `hex-${hexagram}` };
  const read = wordsRead(library, chapter, `zhouyi.hex.${hexagram}.xiang.1`);
  return inBoth((script) => read?.get(script) ?? builtin[script].images[hexagram - 1]!);
}

/** Several double-hours may share a paragraph: each has a piece of it. */
function ordinanceOf(library: Library, month: number, section: number): InScripts {
  const paragraphs = builtin['zh-Hant'].months[month - 1]!;
  const places = paragraphs.flatMap((pieces, paragraph) =>
    pieces.map((_, piece) => ({ paragraph, piece })),
  );
  const { paragraph, piece } = places[section - 1]!;
  const chapter = `m${twoDigits(month)}`;
  const read = wordsRead(library, { book: 'liji', chapter }, `liji.${chapter}.${paragraph + 1}`);
  return inBoth((script) => {
    const pieces = builtin[script].months[month - 1]![paragraph]!;
    const words = read?.get(script);
    return words === undefined ? pieces[piece]! : sliceLike(words, pieces, piece);
  });
}

/** The part of other words that stands where a piece does; all of them where they are shorter. */
function sliceLike(words: string, pieces: readonly string[], piece: number): string {
  const lengths = pieces.map((each) => [...each].length);
  const start = lengths.slice(0, piece).reduce((sum, length) => sum + length, 0);
  const end = start + lengths[piece]!;
  const letters = [...words];
  return end > letters.length ? words : letters.slice(start, end).join('');
}

interface PassageInput {
  readonly hourBranch: number;
  readonly termIndex: number;
  /** The sign of the day, if there is one. */
  readonly hexagram?: number | undefined;
  readonly image?: Partial<InScripts> | undefined;
  readonly library?: Library;
}

export function passageOfHour(input: PassageInput): BookPassage {
  const hourBranch = floorMod(input.hourBranch, 12);
  const month = Math.floor(floorMod(input.termIndex, 24) / 2) + 1;
  if (hourBranch > 0) {
    const section = hourBranch;
    const name = monthNames[month - 1]!;
    return {
      ...{ kind: 'month', hourBranch, month, section },
      title: {
        'zh-Hans': `礼记·月令 · ${name} · 第 ${section} 节`,
        'zh-Hant': `禮記·月令 · ${name} · 第 ${section} 節`,
      },
      body: ordinanceOf(input.library, month, section),
    };
  }
  const number = input.hexagram ?? sovereignHexagrams[month - 1]!;
  const entry = hexagrams[number - 1] ?? hexagrams[0]!;
  return {
    ...{ kind: 'image', hourBranch, hexagram: entry.number },
    title: {
      'zh-Hans': `周易 · ${entry.name}卦大象`,
      'zh-Hant': `周易 · ${entry.traditionalName}卦大象`,
    },
    body: { ...imageOf(input.library, entry.number), ...input.image },
  };
}

const textIn = (fields: DeskContent, ...names: readonly string[]): string | undefined =>
  names.map((name) => fields[name]).find((value) => typeof value === 'string');

/** The image of a sign as others may hand it over: plain, or by script. */
export function readImage(value: unknown): Partial<InScripts> {
  if (typeof value === 'string') return { 'zh-Hans': value };
  if (!isObject(value)) return {};
  const traditional = textIn(value, 'hant', 'zh-Hant');
  const simplified =
    textIn(value, 'hans', 'zh-Hans') ??
    (traditional === undefined ? textIn(value, 'text') : undefined);
  return {
    ...(simplified !== undefined && { 'zh-Hans': simplified }),
    ...(traditional !== undefined && { 'zh-Hant': traditional }),
  };
}

const signIn = (fields: DeskContent) => {
  const { sign } = fields;
  if (!isObject(sign)) return undefined;
  const hexagram = Number.isInteger(sign.hexagram) ? (sign.hexagram as number) : undefined;
  return { hexagram, image: readImage(sign.daxiang) };
};

/** The sign of the page's own day, else the one that counts for all days. */
function signOfDay({ content, instantMs, moment }: DeskFrame) {
  if (!content) return undefined;
  const { tearPages } = content;
  if (Array.isArray(tearPages) && tearPages.length > 0) {
    const { ymd } = buildTearPage(instantMs, moment.offsetMinutes);
    const entry = tearPages.find((page) => isObject(page) && page.ymd === ymd);
    const own = entry && signIn(entry);
    if (own?.hexagram !== undefined) return own;
  }
  return signIn(content);
}

export const passageFor = (frame: DeskFrame, library?: Library): BookPassage =>
  passageOfHour({
    hourBranch: frame.moment.pillars.hourBranch,
    termIndex: solarTermIndexOf(frame.moment.termStatus.current),
    ...signOfDay(frame),
    library,
  });
