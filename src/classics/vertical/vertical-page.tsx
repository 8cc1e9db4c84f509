import { type CSSProperties, useCallback, useMemo } from 'react';
import { keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { Painted } from '#ui/icons/painted.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import type { Pen } from '#ui/text/text-layout.ts';
import { useColumnLetters } from '#ui/text/vertical/use-column-letters.ts';
import type { VPage } from './layout-chapter.ts';
import type { PageColors } from './page-colors.ts';
import { type PagePart, pageLetters, pageNotes, pageParts } from './page-parts.ts';
import { paintColumns, paintRules } from './paint-page.ts';
import styles from './vertical.module.css';
import { pageSizeOf, type VerticalMetrics } from './vertical-metrics.ts';

/** What all pages of a chapter have in common. */
export interface PageLook {
  readonly metrics: VerticalMetrics;
  readonly colors: PageColors;
  readonly machineAnchors: ReadonlySet<string>;
  /** Anchors of the paragraphs that people came for. */
  readonly marked: readonly string[];
  /** People have only just come. */
  readonly isArriving: boolean;
  readonly oldLanguage: string;
  readonly onParagraph: (anchor: string, place: DOMRect) => void;
}

interface VerticalPageProps {
  readonly page: VPage;
  readonly look: PageLook;
  /** The paragraph that the Tab key reaches, if it is on this page. */
  readonly stop: string | undefined;
  /** It is, or soon will be, in view. */
  readonly isNear: boolean;
}

/** A page of columns: a picture, with a button over each paragraph. */
export function VerticalPage({ page, look, stop, isNear }: VerticalPageProps) {
  const { metrics } = look;
  const parts = useMemo(() => pageParts(page, metrics), [page, metrics]);
  return (
    <div
      className={styles.page}
      data-page
      data-arriving={look.isArriving || undefined}
      dir="ltr"
      style={pageSizeOf(metrics)}
    >
      {isNear && <Picture {...{ page, look, parts }} />}
      {pageNotes(page).map((note) => (
        <p key={note} className={readerStyles.forReaders}>
          {note}
        </p>
      ))}
      {parts.map((part) => (
        <Paragraph key={part.anchor} part={part} look={look} isStop={part.anchor === stop} />
      ))}
    </div>
  );
}

interface PictureProps extends Pick<VerticalPageProps, 'page' | 'look'> {
  readonly parts: readonly PagePart[];
}

/** The quoted paragraph has a picture of its own, which spreads out over the others. */
function Picture({ page, look, parts }: PictureProps) {
  const { metrics, colors, machineAnchors, marked } = look;
  const size = pageSizeOf(metrics);
  const letters = useMemo(() => pageLetters(page), [page]);
  const paintOthers = useCallback(
    (pen: Pen) => {
      paintRules(pen, { metrics, colors });
      paintColumns(
        pen,
        { page, metrics, colors, machineAnchors },
        ({ anchor }) => anchor === undefined || !marked.includes(anchor),
      );
    },
    [page, metrics, colors, machineAnchors, marked],
  );
  if (!useColumnLetters(letters)) return null;
  const cited = parts.filter(({ anchor }) => marked.includes(anchor));
  return (
    <>
      <Painted
        className={cited.length > 0 ? styles.others : styles.picture}
        paint={paintOthers}
        {...size}
      />
      {cited.map((part) => (
        <Cited key={part.anchor} {...{ page, look, part }} />
      ))}
    </>
  );
}

function Cited({ page, look, part }: Pick<PictureProps, 'page' | 'look'> & { part: PagePart }) {
  const { metrics, colors, machineAnchors } = look;
  const { anchor, left, width, isBeginning } = part;
  const paint = useCallback(
    (pen: Pen) => {
      pen.translate(-left, 0);
      paintColumns(
        pen,
        { page, metrics, colors, machineAnchors },
        (column) => column.anchor === anchor,
      );
    },
    [page, metrics, colors, machineAnchors, anchor, left],
  );
  return (
    <div
      className={styles.cited}
      style={{ left, width }}
      data-marked
      data-beginning={isBeginning || undefined}
    >
      <Painted
        className={styles.spread}
        paint={paint}
        width={width}
        height={pageSizeOf(metrics).height}
      />
    </div>
  );
}

interface ParagraphProps {
  readonly part: PagePart;
  readonly look: PageLook;
  readonly isStop: boolean;
}

/** Tapped, it is lifted off the page. */
function Paragraph({ part, look, isStop }: ParagraphProps) {
  const { anchor, left, width, words } = part;
  return (
    <Pressable
      className={styles.paragraph}
      style={{ left, width } as CSSProperties}
      press={false}
      // A voice for Chinese reads a translation as well, but not the other way round.
      lang={look.oldLanguage}
      aria-label={words}
      aria-haspopup="dialog"
      data-anchor={anchor}
      data-marked={look.marked.includes(anchor) || undefined}
      onTap={({ currentTarget }) => look.onParagraph(anchor, currentTarget.getBoundingClientRect())}
      {...keyStop(isStop)}
    />
  );
}
