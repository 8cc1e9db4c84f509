/*
 * Cuts a book's flat list of chapters into runs that share a heading, and splits each run into
 * hexagram chapters and the rest. Both halves keep the order of the input, and no chapters give no
 * groups.
 */
import type { ClassicChapter, LocalizedText } from '#backend/classics/classics-texts.ts';

interface ChapterGroup {
  readonly heading: LocalizedText | undefined;
  /** Chapters of the 64 hexagrams. */
  readonly figures: readonly ClassicChapter[];
  readonly rows: readonly ClassicChapter[];
}

const isHexagram = ({ id }: ClassicChapter): boolean => {
  // An id that does not match gives NaN, which fails both comparisons. So "hex-64" passes, while
  // "hex-0", "hex-65" and "xici-a" become rows.
  const number = Number(/^hex-(\d{1,2})$/.exec(id)?.[1]);
  return number >= 1 && number <= 64;
};

const nameOf = (heading: LocalizedText | undefined): string => heading?.get('zh-Hans') ?? '';

/** Neighbours below one heading, hexagrams before everything else. */
export function chapterGroups(chapters: readonly ClassicChapter[]): readonly ChapterGroup[] {
  const groups: ClassicChapter[][] = [];
  for (const chapter of chapters) {
    const last = groups.at(-1);
    // Looks at the last group alone: a heading that comes back later opens a second group.
    if (last && nameOf(last[0]!.group) === nameOf(chapter.group)) last.push(chapter);
    else groups.push([chapter]);
  }
  return groups.map((group) => ({
    heading: group[0]!.group,
    figures: group.filter(isHexagram),
    rows: group.filter((chapter) => !isHexagram(chapter)),
  }));
}
