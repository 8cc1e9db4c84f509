/*
 * Sets a chapter as pages one below the other. useColumns makes the pages and their look, and each
 * page is told by its own wrapper whether it is near the view. One page at most gets the stop for
 * the keyboard, unlike the leaves, where it moves with the page shown.
 */
import { wordsFor } from '#backend/classics/classics-texts.ts';
import { KeyWalk } from '#ui/controls/key-walk.tsx';
import { useNearView } from '#ui/layout/use-near-view.ts';
import type { ChapterTextProps } from '../reader/lines.tsx';
import type { VPage } from './layout-chapter.ts';
import { TitleTag } from './title-tag.tsx';
import { useColumns } from './use-columns.ts';
import styles from './vertical.module.css';
import type { VerticalMetrics } from './vertical-metrics.ts';
import { type PageLook, VerticalPage } from './vertical-page.tsx';

interface StackedPagesProps extends ChapterTextProps {
  readonly metrics: VerticalMetrics;
}

/** A chapter in columns, page below page. */
export function StackedPages({ metrics, ...shown }: StackedPagesProps) {
  const { layout, look } = useColumns(shown, metrics);
  const { chapter, marked, languageTag } = shown;
  // The first marked paragraph, or else the first of the chapter's first section. If neither is
  // there, or the layout does not know the anchor, stopPage is undefined and equals no place.
  const stop = marked[0] ?? chapter.sections[0]?.paragraphs[0]?.anchor;
  const stopPage = stop === undefined ? undefined : layout.anchorPages.get(stop);
  return (
    <div className={styles.stack} dir="ltr">
      <TitleTag {...{ chapter, languageTag }} />
      <KeyWalk label={wordsFor(chapter.title, languageTag)}>
        {layout.pages.map((page, place) => (
          <StackedPage
            key={place}
            page={page}
            look={look}
            stop={place === stopPage ? stop : undefined}
          />
        ))}
      </KeyWalk>
    </div>
  );
}

interface StackedPageProps {
  readonly page: VPage;
  readonly look: PageLook;
  readonly stop: string | undefined;
}

/**
 * A component of its own, because a hook cannot be called inside the map over the pages.
 */
function StackedPage(props: StackedPageProps) {
  const [ref, isNear] = useNearView(false);
  return (
    <div ref={ref} className={styles.stacked}>
      <VerticalPage {...props} isNear={isNear} />
    </div>
  );
}
