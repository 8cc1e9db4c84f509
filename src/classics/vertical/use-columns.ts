/*
 * Turns a chapter into pages of columns and gathers what is needed to paint them. The layout is
 * worked out again when the text, its languages, the book, the metrics or the length of words
 * change; onLaidOut then runs before the browser paints, so a reading place can be set without a
 * jump. Colors are kept apart from the layout, so another skin does not break the columns anew.
 */
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { browserWindow } from '#platform/window.ts';
import { useServices } from '#services/use-services.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { fontsArrived } from '#ui/text/app-fonts.ts';
import { sidewaysLength } from '#ui/text/vertical/paint-column.ts';
import { useValue } from '#ui/use-value.ts';
import type { ChapterTextProps } from '../reader/lines.tsx';
import { openParagraphMenu } from '../reader/paragraph-menu.tsx';
import { chapterInColumns, machineAnchorsOf } from './chapter-in-columns.ts';
import { layoutVerticalChapter, type VerticalLayout } from './layout-chapter.ts';
import { pageColors } from './page-colors.ts';
import type { VerticalMetrics } from './vertical-metrics.ts';
import type { PageLook } from './vertical-page.tsx';

const probe = 'The great man';
const probeLength = () => sidewaysLength(probe, 100);

/** Goes up when words have another length than before, as when their face comes late. */
function useWordLengths(): number {
  // The measured length itself is the state: if a face arrives and the probe is as long as before,
  // React sees the same number and no new layout follows.
  const [length, setLength] = useState(probeLength);
  useEffect(() => fontsArrived.listen(() => setLength(probeLength())), []);
  return length;
}

const arrivalMs = 4000;

/** The quoted passage spreads out once, and not each time its page comes back into view. */
function useIsArriving(): boolean {
  // Begins with the mount of the reader and ends after 4 seconds for good. Kept here and not in a
  // page, it does not start over for a page that is shown later.
  const [isArriving, setArriving] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setArriving(false), arrivalMs);
    return () => clearTimeout(timer);
  }, []);
  return isArriving;
}

/** A chapter on pages of columns, and how these look. */
export function useColumns(
  { chapter, mode, languageTag, translationLanguage, marked, onLaidOut }: ChapterTextProps,
  metrics: VerticalMetrics,
): { readonly layout: VerticalLayout; readonly look: PageLook } {
  const text = useText();
  const { classics, sound } = useServices();
  // Undefined until the catalogue is there; the chapter is then laid out without its book, and
  // once more when the book is found.
  const books = useValue(classics.catalogue.current)?.allBooks;
  const book = books?.find(({ id }) => id === chapter.book);
  const lengths = useWordLengths();
  // biome-ignore lint/correctness/useExhaustiveDependencies: words of another length break elsewhere
  const layout = useMemo(() => {
    const shown = { chapter, mode, languageTag, translationLanguage };
    return layoutVerticalChapter(chapterInColumns(shown, book, text), metrics, sidewaysLength);
  }, [chapter, mode, languageTag, translationLanguage, book, text, metrics, lengths]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another layout moves the paragraphs
  useLayoutEffect(onLaidOut, [onLaidOut, layout]);

  const skin = useSkin();
  const isHighContrast = useValue(browserWindow.highContrast);
  // biome-ignore lint/correctness/useExhaustiveDependencies: clear contrasts change them, too
  const colors = useMemo(() => pageColors(skin), [skin, isHighContrast]);
  const machineAnchors = useMemo(() => machineAnchorsOf(chapter), [chapter]);
  const onParagraph = (anchor: string, place: DOMRect) => {
    const paragraph = chapter.sections
      .flatMap(({ paragraphs }) => paragraphs)
      .find((each) => each.anchor === anchor);
    if (!paragraph) return;
    sound.selectionHaptic();
    void openParagraphMenu({ paragraph, languageTag, place });
  };
  // Old text is marked as traditional for every language but zh-Hans, so also for a reader in
  // English.
  const oldLanguage = languageTag === 'zh-Hans' ? 'zh-Hans' : 'zh-Hant';
  // A new object at each render, though the colors and anchors in it are kept; a memo should
  // depend on its fields and not on the whole.
  const look = {
    metrics,
    colors,
    machineAnchors,
    marked,
    isArriving: useIsArriving(),
    oldLanguage,
    onParagraph,
  };
  return { layout, look };
}
