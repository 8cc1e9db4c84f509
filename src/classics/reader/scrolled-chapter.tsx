/*
 * Lays out a chapter that scrolls vertically, with the side list in wide windows and without it in
 * narrow ones. `reading` supplies the chapter, what is shown of it and the state of the columns;
 * the markup hands these on to the title, the notices, the text and the links. The refs for the
 * scroller and the title come from the caller, which can thus reach both elements. Taps in the
 * outline scroll to a paragraph here, while a change of chapter goes out through `onChapter`.
 */
import { oldText, wordsFor } from '#backend/classics/classics-texts.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { useIsWide } from '../use-is-wide.ts';
import { TitleTag } from '../vertical/title-tag.tsx';
import type { ChapterFrameProps } from './chapter-frame.ts';
import { ChapterLinks } from './chapter-links.tsx';
import { ChapterText } from './chapter-text.tsx';
import { Lead } from './lead.tsx';
import { MetaLine } from './meta-line.tsx';
import { Notices } from './notices.tsx';
import { paneTracks } from './pane-tracks.ts';
import styles from './reader.module.css';
import { ReaderContents } from './reader-contents.tsx';
import { ReaderTools } from './reader-tools.tsx';
import { goToParagraph } from './use-reading-place.ts';
import { Written } from './written.tsx';

/** A chapter that is pushed up: lines, or columns on pages below each other. */
export function ScrolledChapter(props: ChapterFrameProps) {
  const { reading, scroller, title, back, book, onChapter, chaptersTop, ways } = props;
  const type = useType();
  // Decides where the way back stands: in the side list, or in the bar. In a wide window an empty
  // span takes its place in the bar, so the tools remain the second child.
  const isWide = useIsWide();
  // Needed for the tracks of a wide page. Without a fold, and in a window class other than large,
  // a width of 1000 gives "24px 248px 16px 688px": 952 are left between the margins, of which the
  // list takes 248 and the gap 16.
  const { width } = useWindowData().size;
  const layout = useDeviceLayout();
  // Read in narrow windows too, where it goes unused, as hooks can't be called conditionally.
  const isRightToLeft = useIsRightToLeft();
  // `shown.chapter` can differ from `chapter` for a while. The links below compare the two by
  // identity and wait until they are the same object, so a copy of the chapter would keep them
  // away.
  const { chapter, shown, columns, layoutSwitch, isMissing } = reading;
  // With any passage marked, the lead is left out.
  const { languageTag, marked } = shown;
  // Undefined means lines, and much of the markup turns on it. Lines get the title tag, the meta
  // line and the lead; in columns these are missing, and the heading is kept with a class for
  // screen readers, since the visible title stands among the columns. An empty string makes
  // `data-vertical` present in columns, and undefined leaves it off.
  const { metrics } = columns;
  const name = wordsFor(chapter.title, languageTag);
  return (
    <div
      className={styles.reader}
      style={isWide ? { gridTemplateColumns: paneTracks(width, layout, isRightToLeft) } : undefined}
      data-wide={isWide || undefined}
      data-fading={layoutSwitch.isFading || undefined}
    >
      {isWide && (
        <ReaderContents
          {...{ back, book, chapter, languageTag, onChapter, chaptersTop }}
          onAnchor={(anchor) => goToParagraph(scroller.current!, anchor)}
        />
      )}
      <div ref={scroller} className={styles.text} data-testid="classics-reader">
        <article className={styles.column} data-vertical={metrics && ''}>
          <div className={styles.bar}>
            {isWide ? <span /> : back}
            <div className={styles.tools}>
              <ReaderTools reading={reading} />
            </div>
          </div>
          <div className={styles.body} data-lines={!metrics || undefined}>
            {!metrics && <TitleTag {...{ chapter, languageTag }} />}
            <h1
              ref={title}
              // On a page of columns it stands in the first one.
              className={metrics ? readerStyles.forReaders : styles.title}
              style={type.display(26, { height: 1.3 })}
              tabIndex={-1}
            >
              {metrics ? name : <Written>{name}</Written>}
            </h1>
            {book && !metrics && <MetaLine {...{ book, chapter, languageTag }} />}
            <Notices {...{ chapter, columns, isMissing }} />
            {chapter.lead && marked.length === 0 && !metrics && (
              <Lead text={oldText(chapter.lead, languageTag)} languageTag={languageTag} />
            )}
            <ChapterText metrics={metrics} {...shown} />
          </div>
          {/* Whoever scrolls faster than a chapter unfolds hasn't reached its end. */}
          {shown.chapter === chapter && (
            <ChapterLinks {...{ book, chapter, languageTag, onChapter }} />
          )}
          {ways}
        </article>
      </div>
    </div>
  );
}
