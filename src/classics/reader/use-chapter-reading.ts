import { type RefObject, useEffect, useMemo, useState } from 'react';
import { begins, type ClassicPlace } from '#backend/classics/classics-library.ts';
import type { ClassicChapterText } from '#backend/classics/classics-texts.ts';
import { useContentTag } from '#l10n/use-text.tsx';
import { browserWindow } from '#platform/window.ts';
import { useServices } from '#services/use-services.ts';
import { useContentProgress } from '../use-content-progress.ts';
import { type ColumnChoice, useColumnChoice } from '../vertical/use-column-choice.ts';
import type { ChapterTextProps } from './lines.tsx';
import { firstMode, modesOf, type ReadingMode, translationLanguageOf } from './reading-modes.ts';
import { type LayoutSwitch, useLayoutSwitch } from './use-layout-switch.ts';
import { type ArrivalTop, useReadingPlace } from './use-reading-place.ts';
import { useUnfolding } from './use-unfolding.ts';

/** The paragraphs that people came for are a part of their chapter; the whole of it isn't marked. */
function arrivalIn({ sections }: ClassicChapterText, anchor: string | undefined) {
  const anchors = sections.flatMap(({ paragraphs }) => paragraphs.map((each) => each.anchor));
  if (anchor === undefined) return { marked: [], isMissing: false };
  const marked = anchors.includes(anchor)
    ? [anchor]
    : anchors.filter((each) => begins(each, anchor));
  return {
    marked: marked.length < anchors.length ? marked : [],
    isMissing: marked.length === 0,
  };
}

export interface ChapterReading {
  /** All of it, also while only its beginning is shown. */
  readonly chapter: ClassicChapterText;
  readonly shown: ChapterTextProps;
  readonly modes: readonly ReadingMode[];
  readonly setMode: (mode: ReadingMode) => void;
  readonly columns: ColumnChoice;
  /** From lines to columns and back. */
  readonly layoutSwitch: LayoutSwitch;
  /** The passage that people came for isn't there. */
  readonly isMissing: boolean;
  readonly scroller: RefObject<HTMLElement | null>;
}

interface ReadingOptions {
  readonly place: ClassicPlace;
  readonly chapter: ClassicChapterText;
  readonly scroller: RefObject<HTMLElement | null>;
  readonly arrivalTop?: ArrivalTop;
  /** Over another page, in a panel of its own. */
  readonly isInDrawer?: boolean;
}

/** When the words are written, or the bracket stands beside those that people came for. */
const writtenMs = 600;
const bracketMs = 880;

/** A light tap, once, when a chapter has arrived. */
function useArrivalTap(hasBracket: boolean): void {
  const { sound } = useServices();
  const [delayMs] = useState(hasBracket ? bracketMs : writtenMs);
  useEffect(() => {
    if (browserWindow.reducedMotion.value) return;
    const timer = setTimeout(() => sound.lightHaptic(), delayMs);
    return () => clearTimeout(timer);
  }, [sound, delayMs]);
}

/** Reading a chapter, whatever is around it: how it is shown, where one is, and that it was read. */
export function useChapterReading(options: ReadingOptions): ChapterReading {
  const { place, chapter, scroller, arrivalTop, isInDrawer = false } = options;
  const { classics } = useServices();
  const languageTag = useContentTag();
  const translationLanguage = translationLanguageOf(chapter, languageTag);
  const columns = useColumnChoice(isInDrawer);
  const layoutSwitch = useLayoutSwitch();
  const isInColumns = columns.metrics !== undefined;
  const modes = useMemo(() => {
    const all = modesOf(chapter, translationLanguage);
    return isInColumns ? all.filter((mode) => mode !== 'all') : all;
  }, [chapter, translationLanguage, isInColumns]);
  const [chosen, setMode] = useState<ReadingMode>();
  const mode = chosen && modes.includes(chosen) ? chosen : firstMode(modes, languageTag);
  const { marked, isMissing } = arrivalIn(chapter, place.anchor);
  const layout = isInColumns ? (columns.isLeaves ? 'leaves' : 'pages') : 'lines';
  const look = `${mode} ${languageTag} ${chapter.contentVersion} ${layout}`;
  const onLaidOut = useReadingPlace({ scroller, arrival: marked[0], arrivalTop, look });
  const { isBuiltin } = chapter;
  useContentProgress(scroller, 'classic', `${place.book}/${place.chapter}`, layout);
  useEffect(() => {
    if (!isBuiltin) void classics.markRead(place);
    void classics.catalogue.load();
  }, [classics, place, isBuiltin]);
  useArrivalTap(marked.length > 0);
  const unfolded = useUnfolding(chapter, isInColumns || marked.length > 0);
  const shown = { chapter: unfolded, mode, languageTag, translationLanguage, marked, onLaidOut };
  return { chapter, shown, modes, setMode, columns, layoutSwitch, isMissing, scroller };
}
