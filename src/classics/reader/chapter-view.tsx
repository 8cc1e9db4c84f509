import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { begins, type ClassicPlace } from '#backend/classics/classics-library.ts';
import { type ClassicChapterText, oldText, wordsFor } from '#backend/classics/classics-texts.ts';
import { appLanguageTag } from '#l10n/app-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useValue } from '#ui/use-value.ts';
import { useContentProgress } from '../use-content-progress.ts';
import { useIsWide } from '../use-is-wide.ts';
import { Lead } from './lead.tsx';
import { Lines } from './lines.tsx';
import { OfflineEdition } from './offline-edition.tsx';
import styles from './reader.module.css';
import { ReaderContents } from './reader-contents.tsx';
import { modeLabels, modesOf, type ReadingMode, translationLanguageOf } from './reading-modes.ts';
import { SkinStrip } from './skin-strip.tsx';
import { goToParagraph, useReadingPlace } from './use-reading-place.ts';

interface ChapterViewProps {
  readonly place: ClassicPlace;
  readonly back: ReactNode;
  readonly onChapter: (chapter: string) => void;
  /** People came from the chapter before, and go on where it begins. */
  readonly isReadOn: boolean;
}

/** Loads a chapter, and follows the host when it has a newer one. */
export function ChapterView(props: ChapterViewProps) {
  const { classics } = useServices();
  const [service] = useState(() => classics.chapter(props.place));
  const chapter = useValue(service.current);
  const [hasFailed, setFailed] = useState(false);
  const load = () => {
    setFailed(false);
    void service.load().then((loaded) => setFailed(!loaded));
  };
  useEffect(load, [service]);
  if (chapter) return <Chapter {...props} chapter={chapter} />;
  return (
    <div className={styles.scroller}>
      <div className={styles.column}>
        {props.back}
        {hasFailed ? (
          <OfflineEdition place={props.place} onRetry={load} />
        ) : (
          <LoadingNotice place={props.place} />
        )}
      </div>
    </div>
  );
}

/** Said only when it takes long. */
function LoadingNotice({ place }: Pick<ChapterViewProps, 'place'>) {
  const text = useText();
  const type = useType();
  const books = useValue(useServices().classics.catalogue.current)?.books;
  const book = books?.find(({ id }) => id === place.book);
  const chapter = book?.chapters.find(({ id }) => id === place.chapter);
  const title = wordsFor(chapter?.title, appLanguageTag(type.language));
  return (
    <p className={styles.loading} style={type.plain(13, { height: 1.6 })}>
      {title && text('readerLoadingTitle', { title })}
    </p>
  );
}

const defaultMode = (modes: readonly ReadingMode[]): ReadingMode => modes.at(-1)!;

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

function Chapter(props: ChapterViewProps & { readonly chapter: ClassicChapterText }) {
  const { place, back, onChapter, isReadOn, chapter } = props;
  const { classics } = useServices();
  const type = useType();
  const isWide = useIsWide();
  const languageTag = appLanguageTag(type.language);
  const translationLanguage = translationLanguageOf(chapter, languageTag);
  const modes = useMemo(
    () => modesOf(chapter, translationLanguage),
    [chapter, translationLanguage],
  );
  const [chosen, setChosen] = useState<ReadingMode>();
  const mode = chosen && modes.includes(chosen) ? chosen : defaultMode(modes);
  const scroller = useRef<HTMLDivElement>(null);
  const title = useRef<HTMLHeadingElement>(null);
  const { marked, isMissing } = arrivalIn(chapter, place.anchor);
  const [arrival] = marked;
  useReadingPlace(scroller, arrival, `${mode} ${languageTag} ${chapter.contentVersion}`);
  useContentProgress(scroller, 'classic', `${place.book}/${place.chapter}`);
  useEffect(() => {
    void classics.markRead(place);
    void classics.catalogue.load();
  }, [classics, place]);
  useEffect(() => {
    if (isReadOn) title.current!.focus({ preventScroll: true });
  }, [isReadOn]);

  const books = useValue(classics.catalogue.current)?.books;
  const book = books?.find(({ id }) => id === place.book);
  const next = book?.chapters.find(({ id }) => id === chapter.next);
  return (
    <div className={styles.reader} data-wide={isWide || undefined}>
      {isWide && (
        <ReaderContents
          {...{ back, book, chapter, languageTag, onChapter }}
          onAnchor={(anchor) => goToParagraph(scroller.current!, anchor)}
        />
      )}
      <div key="text" ref={scroller} className={styles.text} data-testid="classics-reader">
        <article className={styles.column}>
          <div className={styles.bar}>
            {isWide ? <span /> : back}
            <div className={styles.tools}>
              {modes.length > 1 && <ModeSwitch {...{ modes, mode }} onMode={setChosen} />}
              <SkinStrip />
            </div>
          </div>
          <h1
            ref={title}
            className={styles.title}
            style={type.display(26, { height: 1.3 })}
            tabIndex={-1}
          >
            {wordsFor(chapter.title, languageTag)}
          </h1>
          <Notices {...{ chapter, isMissing }} />
          {chapter.lead && !arrival && (
            <Lead text={oldText(chapter.lead, languageTag)} languageTag={languageTag} />
          )}
          <Lines {...{ chapter, mode, languageTag, translationLanguage, marked }} />
          {next && (
            <Pressable
              className={styles.action}
              style={type.plain(15)}
              testId="classics-next"
              onTap={() => onChapter(next.id)}
            >
              {wordsFor(next.title, languageTag)} <ForwardChevron />
            </Pressable>
          )}
        </article>
      </div>
    </div>
  );
}

interface NoticesProps {
  readonly chapter: ClassicChapterText;
  /** The passage that people came for isn't there. */
  readonly isMissing: boolean;
}

/** What to know of a chapter's text before reading it. */
function Notices({ chapter, isMissing }: NoticesProps) {
  const text = useText();
  const type = useType();
  const paragraphs = chapter.sections.flatMap((section) => section.paragraphs);
  const isPunctuatedByMachine = paragraphs.some((paragraph) => paragraph.isMachinePunctuated);
  const hasGaps = paragraphs.some((paragraph) => oldText(paragraph.text, 'zh-Hant').includes('□'));
  const notices = [
    isPunctuatedByMachine && text('classicsPunctuationLegend'),
    hasGaps && `□ ${text('classicsSourceCharacterMissing')}`,
    isMissing && text('readerPassageNeedsUpdate'),
  ].filter((notice) => notice !== false);
  return notices.map((notice) => (
    <p key={notice} className={styles.notice} style={type.plain(12, { height: 1.6 })}>
      {notice}
    </p>
  ));
}

interface ModeSwitchProps {
  readonly modes: readonly ReadingMode[];
  readonly mode: ReadingMode;
  readonly onMode: (mode: ReadingMode) => void;
}

function ModeSwitch({ modes, mode, onMode }: ModeSwitchProps) {
  const text = useText();
  const type = useType();
  return (
    <RadioGroup label={text('readerTranslationShort')}>
      <div className={styles.modes} data-testid="classics-mode-switch">
        {modes.map((each) => (
          <Pressable
            key={each}
            className={styles.mode}
            style={type.plain(11.5, { em: 0.04 })}
            role="radio"
            aria-checked={each === mode}
            testId={`classics-mode-${each}`}
            onTap={() => onMode(each)}
          >
            {text(modeLabels[each])}
          </Pressable>
        ))}
      </div>
    </RadioGroup>
  );
}
