/*
 * Gives the commentary on the card's front its behaviour, in one of two forms chosen by the
 * layout. An excerpt that scrolls gets its own canvas with the whole text, inside a window as high
 * as the excerpt. Otherwise a button is laid over the commentary's place, and no text is drawn
 * here.
 */
import { useCallback } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { pressMarks } from '#ui/controls/press-scale.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { paintParagraph } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { FrontLayout } from '../drawing/front-layout.ts';
import { FaceCanvas } from './face-canvas.tsx';
import styles from './sign-card.module.css';

interface CommentaryProps {
  readonly layout: FrontLayout;
  readonly density: number;
  readonly title: string;
  readonly overview: string;
  /** Left out where signs have no paper. */
  readonly onRead?: (() => void) | undefined;
}

/** What the card says of its hexagram: it leads to the paper, or scrolls where there is none. */
export function Commentary({ layout, density, title, overview, onRead }: CommentaryProps) {
  const text = useText();
  const { excerpt, places } = layout;
  const { x: left, y: top, width, height } = places.commentary;
  const { whole, paragraph } = excerpt;
  // Kept the same while `whole` is the same, since `FaceCanvas` draws anew whenever it gets
  // another paint function.
  const paint = useCallback((pen: Pen) => paintParagraph(pen, whole, { x: 0, y: 0 }), [whole]);
  // Scrolling takes precedence: `onRead` is not used in this form, even when it is given.
  if (excerpt.scrolls)
    return (
      <section
        className={styles.scroller}
        style={{ left: excerpt.x, top: excerpt.y, width, height: paragraph.height }}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
        tabIndex={0}
        aria-label={title}
        data-scrolls-in-card
        data-testid="sign-commentary-scroll"
      >
        <FaceCanvas density={density} paint={paint} size={{ width, height: whole.height }} />
        <p className={readerStyles.forReaders}>{overview}</p>
      </section>
    );
  // Without `onRead` nothing is rendered, so the place doesn't react to taps.
  return (
    onRead && (
      <button
        type="button"
        className={classNames(styles.place, styles.commentary)}
        style={{ left, top, width, height }}
        aria-label={title}
        aria-description={text('cardReadFullCommentary')}
        data-testid="sign-commentary-tap"
        onClick={onRead}
        {...pressMarks}
      />
    )
  );
}
