import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { begins, type ClassicPlace } from '#backend/classics/classics-library.ts';
import { type ClassicChapterText, oldText, wordsFor } from '#backend/classics/classics-texts.ts';
import { appLanguageTag } from '#l10n/app-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { useServices } from '#services/use-services.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { lineStatementText } from '#signs/tables/line-statements.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useValue } from '#ui/use-value.ts';
import { useContentProgress } from '../use-content-progress.ts';
import { Lead } from './lead.tsx';
import { Paragraph } from './paragraph.tsx';
import styles from './reader.module.css';
import { modeLabels, modesOf, type ReadingMode, translationLanguageOf } from './reading-modes.ts';
import { useReadingPlace } from './use-reading-place.ts';

interface ChapterViewProps {
  readonly place: ClassicPlace;
  readonly back: ReactNode;
  readonly onChapter: (chapter: string) => void;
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
        {hasFailed && <OfflineEdition place={props.place} onRetry={load} />}
      </div>
    </div>
  );
}

/** What came with the app: of each hexagram its six lines. */
function OfflineEdition({
  place,
  onRetry,
}: {
  readonly place: ClassicPlace;
  readonly onRetry: () => void;
}) {
  const text = useText();
  const type = useType();
  const lines = useTextSet('lines');
  const number = Number(/^hex-(\d+)$/.exec(place.chapter)?.[1]);
  const hexagram = hexagrams[number - 1];
  const statements = [1, 2, 3, 4, 5, 6].map((line) =>
    lines && hexagram ? lineStatementText(lines, hexagram, line) : '',
  );
  const isKnown = hexagram && statements.some(Boolean);
  return (
    <>
      <h1 className={styles.title} style={type.display(26)}>
        {hexagram?.traditionalName}
      </h1>
      <p className={styles.notice} style={type.plain(13, { height: 1.6 })}>
        {text(isKnown ? 'classicsOfflineEdition' : 'readerLoadFailed')}
      </p>
      {isKnown &&
        statements.map((statement, place) => (
          <p key={place} className={styles.old} dir="auto" style={type.serif(16, { height: 1.8 })}>
            {statement}
          </p>
        ))}
      <Pressable
        className={styles.action}
        style={type.plain(14)}
        testId="classics-retry"
        onTap={onRetry}
      >
        {text('tryAgainButton')}
      </Pressable>
    </>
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

function Chapter({
  place,
  back,
  onChapter,
  chapter,
}: ChapterViewProps & { readonly chapter: ClassicChapterText }) {
  const { classics } = useServices();
  const text = useText();
  const type = useType();
  const languageTag = appLanguageTag(type.language);
  const translationLanguage = translationLanguageOf(chapter, languageTag);
  const modes = useMemo(
    () => modesOf(chapter, translationLanguage),
    [chapter, translationLanguage],
  );
  const [chosen, setChosen] = useState<ReadingMode>();
  const mode = chosen && modes.includes(chosen) ? chosen : defaultMode(modes);
  const scroller = useRef<HTMLDivElement>(null);
  const { marked, isMissing } = arrivalIn(chapter, place.anchor);
  const [arrival] = marked;
  useReadingPlace(scroller, arrival, `${mode} ${languageTag} ${chapter.contentVersion}`);
  useContentProgress(scroller, 'classic', `${place.book}/${place.chapter}`);
  useEffect(() => void classics.markRead(place), [classics, place]);

  const books = useValue(classics.catalogue.current)?.books;
  const next = books
    ?.find(({ id }) => id === place.book)
    ?.chapters.find(({ id }) => id === chapter.next);
  return (
    <div ref={scroller} className={styles.scroller} data-testid="classics-reader">
      <article className={styles.column}>
        <div className={styles.bar}>
          {back}
          {modes.length > 1 && (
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
                    onTap={() => setChosen(each)}
                  >
                    {text(modeLabels[each])}
                  </Pressable>
                ))}
              </div>
            </RadioGroup>
          )}
        </div>
        <h1 className={styles.title} style={type.display(26, { height: 1.3 })}>
          {wordsFor(chapter.title, languageTag)}
        </h1>
        {isMissing && (
          <p className={styles.notice} style={type.plain(13, { height: 1.6 })}>
            {text('readerPassageNeedsUpdate')}
          </p>
        )}
        {chapter.lead && !arrival && (
          <Lead text={oldText(chapter.lead, languageTag)} languageTag={languageTag} />
        )}
        {chapter.sections.map(({ id, title, paragraphs }) => (
          <section key={id}>
            {title && (
              <h2 className={styles.heading} style={type.plain(11.5, { em: 0.18 })}>
                {wordsFor(title, languageTag)}
              </h2>
            )}
            {paragraphs.map((paragraph) => (
              <Paragraph
                key={paragraph.anchor}
                isMarked={marked.includes(paragraph.anchor)}
                {...{ paragraph, mode, languageTag, translationLanguage }}
              />
            ))}
          </section>
        ))}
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
  );
}
