import { useEffect, useState } from 'react';
import type { ClassicChapterText } from '#backend/classics/classics-texts.ts';
import { inSpareTime } from '#platform/spare-time.ts';

/** More than a phone shows, less than people wait for. */
const charactersAtOnce = 600;
/** Until then the page is still coming in. */
const arrivalMs = 400;

/** As many whole paragraphs as it takes to have that many characters. */
export function beginningOf(chapter: ClassicChapterText, characters: number): ClassicChapterText {
  let left = characters;
  const sections = chapter.sections.map((section) => ({
    ...section,
    paragraphs: section.paragraphs.filter(({ text }) => {
      const isWanted = left > 0;
      left -= [...text.values()][0]!.length;
      return isWanted;
    }),
  }));
  if (left > 0) return chapter;
  return { ...chapter, sections: sections.filter(({ paragraphs }) => paragraphs.length > 0) };
}

/**
 * Lets the beginning of a long chapter be read before its end is laid out, unless all of it is
 * needed at once.
 */
export function useUnfolding(chapter: ClassicChapterText, isWhole: boolean): ClassicChapterText {
  const [characters, setCharacters] = useState(charactersAtOnce);
  if (isWhole && characters !== Number.POSITIVE_INFINITY) setCharacters(Number.POSITIVE_INFINITY);
  const shown = isWhole ? chapter : beginningOf(chapter, characters);
  const isDone = shown === chapter;
  useEffect(() => {
    if (isDone) return;
    let stop = () => {};
    const goOn = () => {
      stop = inSpareTime(() => {
        setCharacters(characters + charactersAtOnce);
        return true;
      });
    };
    const timer = setTimeout(goOn, characters === charactersAtOnce ? arrivalMs : 0);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [isDone, characters]);
  return shown;
}
