/*
 * Shows a chapter as a row of leaves in a sideways scroller, with a bar of tools above. useColumns
 * lays the chapter out into pages; useLeafTurning watches the scroller and reports the leaf in
 * view through onLeaf. That number decides the count shown, which page has a stop for the
 * keyboard, and which pages count as near. The leaf elements bear data-leaf, by which the turning
 * code finds them in order, so a leaf's place in the row is also its number.
 */
import { useCallback, useRef, useState } from 'react';
import { wordsFor } from '#backend/classics/classics-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { KeyWalk } from '#ui/controls/key-walk.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import type { ChapterFrameProps } from '../reader/chapter-frame.ts';
import { ChapterLinks } from '../reader/chapter-links.tsx';
import { Notices } from '../reader/notices.tsx';
import { ReaderTools } from '../reader/reader-tools.tsx';
import { goToParagraph } from '../reader/use-reading-place.ts';
import { chooseFromContents } from './contents-sheet.tsx';
import { pageAnchors, type VPage } from './layout-chapter.ts';
import styles from './leaves.module.css';
import { TitleTag } from './title-tag.tsx';
import { topOfLeaf } from './use-column-choice.ts';
import { useColumns } from './use-columns.ts';
import { useLeafBar } from './use-leaf-bar.ts';
import { useLeafTurning } from './use-leaf-turning.ts';
import type { VerticalMetrics } from './vertical-metrics.ts';
import { VerticalPage } from './vertical-page.tsx';

interface LeafChapterProps extends ChapterFrameProps {
  readonly metrics: VerticalMetrics;
}

/** A chapter in columns on leaves that are turned to the right, as those of an old book. */
export function LeafChapter(props: LeafChapterProps) {
  const { reading, metrics, scroller, title, back, book, onChapter, ways } = props;
  const { shown, layoutSwitch, isMissing, columns } = reading;
  const { chapter, languageTag, marked } = shown;
  const type = useType();
  const text = useText();
  // The 64 pixels of the bar are already in this, so the bar itself is set at top - 64: without
  // window padding the columns begin at 84 and the bar at 20.
  const top = topOfLeaf(useWindowData());
  const isRightToLeft = useIsRightToLeft();
  const { layout, look } = useColumns(shown, metrics);
  const { pages } = layout;
  const bar = useRef<HTMLDivElement>(null);
  const { isShown, hide } = useLeafBar(bar, scroller);
  // Can go up to pages.length, since the end leaf with the chapter links counts as one more after
  // the last page.
  const [leaf, setLeaf] = useState(0);
  // The same number as the state, but readable in onLeaf without being a dependency; a new onLeaf
  // at each turn would make useLeafTurning remove and add its listeners in the middle of a scroll.
  const last = useRef(0);
  const onLeaf = useCallback(
    (place: number, isTurnedByHand: boolean) => {
      // One turn sends many scroll events, and only one that reaches another leaf goes further.
      if (place === last.current) return;
      last.current = place;
      setLeaf(place);
      // A leaf that was placed at once, and not turned, leaves the bar as it is.
      if (isTurnedByHand) hide();
    },
    [hide],
  );
  useLeafTurning(scroller, onLeaf);

  const name = wordsFor(chapter.title, languageTag);
  // Held to the last page: with 5 pages the end leaf is number 5, and would otherwise read 6 / 5.
  const count = `${Math.min(leaf + 1, pages.length)} / ${pages.length}`;
  const openContents = async () => {
    const wanted = await chooseFromContents({ book, chapter, languageTag });
    if (!wanted) return;
    // The page gets the focus back first.
    await new Promise(requestAnimationFrame);
    // A choice with an anchor is sought in this scroller; one without it names a chapter, which is
    // handed to onChapter.
    if ('anchor' in wanted) goToParagraph(scroller.current!, wanted.anchor);
    else onChapter(wanted.chapterId);
  };
  // A marked paragraph goes before the first one of the page; a page without paragraphs gives
  // undefined, and so has no stop.
  const stopOn = (page: VPage) => {
    const anchors = pageAnchors(page);
    return anchors.find((anchor) => marked.includes(anchor)) ?? anchors[0];
  };
  // The flags become undefined instead of false, because React would write data-hidden="false",
  // and a style that asks only for the attribute would still match.
  return (
    <div className={styles.reader} data-fading={layoutSwitch.isFading || undefined}>
      <h1 ref={title} className={readerStyles.forReaders} tabIndex={-1}>
        {name}
      </h1>
      <div
        ref={bar}
        className={styles.bar}
        style={{ top: top - 64 }}
        data-hidden={!isShown || undefined}
        data-testid="classics-immersive-chrome"
      >
        {back}
        <div className={styles.tools}>
          {pages.length > 1 && (
            <span dir="ltr" style={type.plain(11, { em: 0.04 })} data-testid="classics-page-index">
              {count}
            </span>
          )}
          <IconButton
            icon="contents"
            label={text('readerContents')}
            aria-haspopup="dialog"
            testId="classics-contents-button"
            onTap={() => void openContents()}
          />
          <ReaderTools reading={reading} />
        </div>
      </div>
      <div
        ref={scroller}
        className={styles.leaves}
        // Also where the language itself runs otherwise.
        dir="rtl"
        data-testid="classics-leaf-pager"
      >
        <KeyWalk label={name} className={styles.row}>
          {pages.map((page, place) => (
            <div
              key={place}
              className={styles.leaf}
              dir="ltr"
              style={{ paddingTop: top }}
              data-leaf
            >
              <div className={styles.margin} style={{ top }}>
                <TitleTag {...{ chapter, languageTag }} />
              </div>
              {place === 0 && (
                <div className={styles.notices}>
                  <Notices {...{ chapter, columns, isMissing }} />
                </div>
              )}
              <VerticalPage
                page={page}
                look={look}
                stop={place === leaf ? stopOn(page) : undefined}
                isNear={Math.abs(place - leaf) <= 1}
              />
            </div>
          ))}
          {(chapter.previous ?? chapter.next) !== undefined && (
            <div className={styles.leaf} dir={isRightToLeft ? 'rtl' : 'ltr'} data-leaf data-end>
              <div className={styles.ending}>
                <ChapterLinks
                  {...{ book, chapter, languageTag, onChapter }}
                  isStop={leaf === pages.length}
                />
                {ways}
              </div>
            </div>
          )}
        </KeyWalk>
      </div>
      <SpokenStatus>{pages.length > 1 ? count : undefined}</SpokenStatus>
    </div>
  );
}
