/*
 * Builds a chapter of the Zhouyi from the app's own tables and line texts. The hook loads the
 * lines in the languages that suit the reader's locale, keeps them in state, and makes the chapter
 * from them and the place. Titles come straight from the tables, so the links between chapters can
 * use them without loading any lines.
 */
import { useEffect, useMemo, useState } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import type { ClassicChapterText, LocalizedText } from '#backend/classics/classics-texts.ts';
import { appLanguageTagForCode } from '#l10n/app-language.ts';
import { loadTextSet } from '#l10n/load-text.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { localizedHexagramDisplayName } from '#signs/tables/hexagram-meanings.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { lineStatementText } from '#signs/tables/line-statements.ts';
import { lineName } from '#signs/words/line-title.ts';

/** What the lines of every hexagram say, by language tag. */
type LinesByLanguage = ReadonlyMap<string, Readonly<Record<number, readonly string[]>>>;

const inBothScripts = (words: string): LocalizedText =>
  new Map([
    ['zh-Hans', words],
    ['zh-Hant', words],
  ]);

/**
 * Makes 7 of "hex-7". A missing or differently formed id gives NaN, and "hex-0" or "hex-65" a
 * number outside the table, so the lookup by number − 1 finds no hexagram in these cases.
 */
const numberOf = (chapter: string | undefined): number =>
  Number(/^hex-(\d{1,2})$/.exec(chapter ?? '')?.[1]);

/** What a hexagram's chapter is called, also without a catalogue. */
export function hexagramChapterTitle(
  text: Text,
  chapter: string | undefined,
): LocalizedText | undefined {
  const hexagram = hexagrams[numberOf(chapter) - 1];
  if (!hexagram) return undefined;
  const name = localizedHexagramDisplayName(text, hexagram);
  // In a Map the later entry wins, so a localized name replaces the table's own if its tag is one
  // of the two Chinese ones.
  return new Map([
    ['zh-Hans', hexagram.name],
    ['zh-Hant', hexagram.traditionalName],
    ...(name === undefined ? [] : [[appLanguageTagForCode(text.localeName), name] as const]),
  ]);
}

/** What came with the app: of each hexagram its six lines. */
function builtinChapter(
  text: Text,
  { book, chapter }: ClassicPlace,
  lines: LinesByLanguage,
): ClassicChapterText | undefined {
  // The title is also the check of the place: past the return below, the book is the right one and
  // the number belongs to a hexagram.
  const title = book === 'zhouyi' ? hexagramChapterTitle(text, chapter) : undefined;
  if (!title) return undefined;
  const number = numberOf(chapter);
  // Places count from 0, but names, statements and anchors from 1: the first line of hexagram 3 is
  // "zhouyi.hex.3.yao.1".
  const paragraphs = hexagramLines(number).map((isYang, place) => {
    const said = new Map(
      [...lines].map(([tag, all]) => [tag, lineStatementText(all, { number }, place + 1)]),
    );
    // Divides the loaded languages by their tag. With "zh-Hant" and "en" loaded, the first becomes
    // the text and the second the translation; a Chinese reader's translation stays empty.
    const isOld = ([tag]: readonly [string, string]) => tag.startsWith('zh');
    return {
      anchor: `zhouyi.hex.${number}.yao.${place + 1}`,
      revision: 1,
      label: inBothScripts(lineName(place + 1, isYang)),
      text: new Map([...said].filter(isOld)),
      translation: new Map([...said].filter((entry) => !isOld(entry))),
      translators: new Map(),
      gloss: new Map(),
      isMachinePunctuated: false,
    };
  });
  return {
    contentVersion: '',
    isBuiltin: true,
    book,
    chapter,
    title,
    previous: number > 1 ? `hex-${number - 1}` : undefined,
    next: number < 64 ? `hex-${number + 1}` : undefined,
    lead: undefined,
    sections: [{ id: 'yao', title: undefined, paragraphs }],
  };
}

/** The old text, and for those who don't read Chinese what it says. */
async function loadLines({ localeName }: Text): Promise<LinesByLanguage> {
  // The tags set here decide what becomes text and what translation in builtinChapter, so the old
  // text must have one that starts with "zh".
  if (localeName === 'zh') return new Map([['zh-Hans', await loadTextSet('lines', 'zh')]]);
  const old = ['zh-Hant', await loadTextSet('lines', 'zh_Hant')] as const;
  if (localeName.startsWith('zh')) return new Map([old]);
  const english = await loadTextSet('lines', 'en');
  // For other languages this is the English set itself, so the comparison below finds no
  // difference and adds no Japanese entry. It looks at a single statement, which stands for the
  // whole set.
  const japanese = localeName === 'ja' ? await loadTextSet('lines', 'ja') : english;
  // Until somebody has written them, the Japanese lines are the English ones.
  const isOwn = japanese[1]![0] !== english[1]![0];
  return new Map([old, ['en', english], ...(isOwn ? [['ja', japanese] as const] : [])]);
}

/** The chapter that came with the app, once it is wanted and its texts are there. */
export function useBuiltinChapter(
  place: ClassicPlace,
  isWanted: boolean,
): ClassicChapterText | undefined {
  const text = useText();
  const [lines, setLines] = useState<LinesByLanguage>();
  useEffect(() => {
    if (!isWanted) return;
    // A failed load is logged and leaves the state as it was, so on a first load the hook goes on
    // returning undefined.
    loadLines(text).then(setLines, (error: unknown) => console.warn('No lines:', error));
  }, [isWanted, text]);
  return useMemo(
    () => (isWanted && lines ? builtinChapter(text, place, lines) : undefined),
    [isWanted, lines, text, place],
  );
}
