import { type ReactNode, useEffect, useRef } from 'react';
import type { ClassicPlace } from '#backend/classics/classics-library.ts';
import { type ClassicChapterText, oldText, wordsFor } from '#backend/classics/classics-texts.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useValue } from '#ui/use-value.ts';
import { useIsWide } from '../use-is-wide.ts';
import { StackedPages } from '../vertical/stacked-pages.tsx';
import { LayoutToggle } from './layout-toggle.tsx';
import { Lead } from './lead.tsx';
import { Lines } from './lines.tsx';
import { ModeSwitch } from './mode-switch.tsx';
import { Notices } from './notices.tsx';
import styles from './reader.module.css';
import { ReaderContents } from './reader-contents.tsx';
import { SkinStrip } from './skin-strip.tsx';
import { useChapter } from './use-chapter.tsx';
import { useChapterReading } from './use-chapter-reading.ts';
import { useLayoutSwitch } from './use-layout-switch.ts';
import { goToParagraph } from './use-reading-place.ts';

interface ChapterViewProps {
  readonly place: ClassicPlace;
  readonly back: ReactNode;
  readonly onChapter: (chapter: string) => void;
  /** People came from the chapter before, and go on where it begins. */
  readonly isReadOn: boolean;
}

export function ChapterView(props: ChapterViewProps) {
  const { chapter, standIn } = useChapter(props.place);
  if (chapter) return <Chapter {...props} chapter={chapter} />;
  return (
    <div className={styles.scroller}>
      <div className={styles.column}>
        {props.back}
        {standIn}
      </div>
    </div>
  );
}

function Chapter(props: ChapterViewProps & { readonly chapter: ClassicChapterText }) {
  const { place, back, onChapter, isReadOn, chapter } = props;
  const { classics } = useServices();
  const type = useType();
  const isWide = useIsWide();
  const scroller = useRef<HTMLDivElement>(null);
  const title = useRef<HTMLHeadingElement>(null);
  const reading = useChapterReading({ place, chapter, scroller });
  const { shown, modes, setMode, columns, isMissing } = reading;
  const { isFading, toggle } = useLayoutSwitch();
  const { mode, languageTag, marked } = shown;
  useEffect(() => {
    if (isReadOn) title.current!.focus({ preventScroll: true });
  }, [isReadOn]);

  const books = useValue(classics.catalogue.current)?.books;
  const book = books?.find(({ id }) => id === place.book);
  const next = book?.chapters.find(({ id }) => id === chapter.next);
  return (
    <div
      className={styles.reader}
      data-wide={isWide || undefined}
      data-fading={isFading || undefined}
    >
      {isWide && (
        <ReaderContents
          {...{ back, book, chapter, languageTag, onChapter }}
          onAnchor={(anchor) => goToParagraph(scroller.current!, anchor)}
        />
      )}
      <div key="text" ref={scroller} className={styles.text} data-testid="classics-reader">
        <article className={styles.column} data-vertical={columns.metrics && ''}>
          <div className={styles.bar}>
            {isWide ? <span /> : back}
            <div className={styles.tools}>
              {modes.length > 1 && <ModeSwitch {...{ modes, mode }} onMode={setMode} />}
              {columns.isOffered && (
                <LayoutToggle
                  isVertical={columns.isChosen}
                  isAvailable={columns.isPossible}
                  onToggle={toggle}
                />
              )}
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
          {chapter.lead && marked.length === 0 && !columns.metrics && (
            <Lead text={oldText(chapter.lead, languageTag)} languageTag={languageTag} />
          )}
          {columns.metrics ? (
            <StackedPages metrics={columns.metrics} {...shown} />
          ) : (
            <Lines {...shown} />
          )}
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
