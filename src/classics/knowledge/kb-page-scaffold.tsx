import { type ReactNode, useEffect, useRef, useState } from 'react';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { TopFade } from '#ui/layout/top-fade.tsx';
import { useHasLayoutOverride } from '#ui/layout/use-device-layout.tsx';
import { arrive } from '#ui/motion/curves.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { focusStart } from '#ui/pages/focus.ts';
import { useContentProgress } from '../use-content-progress.ts';
import { useKbLanguage } from './kb-ways.ts';
import styles from './knowledge.module.css';

interface KbPageScaffoldProps {
  /** Shown in the bar once the page's own title has gone out of sight. */
  readonly title: string;
  /** What is read, for the usage log; left out where there is nothing to read yet. */
  readonly contentId?: string | undefined;
  /** The part of the page to begin at. */
  readonly anchor?: string | undefined;
  readonly children: ReactNode;
}

/** Finds the text around a part of it, which moves as a whole in what scrolls. */
export const kbContent = '[data-kb-content]';

const titleGonePixels = 72;

/** One column to read, under a bar of its own unless it stands in a pane. */
export function KbPageScaffold({ title, contentId, anchor, children }: KbPageScaffoldProps) {
  const type = useType();
  const isInPane = useHasLayoutOverride();
  const [isTitleShown, setTitleShown] = useState(false);
  const scroller = useRef<HTMLDivElement>(null);
  const language = useKbLanguage();
  useContentProgress(scroller, 'kb', contentId);
  useAnchor(scroller, anchor);
  // Where the text comes late, or changes in its pane, the title goes that had the focus.
  useEffect(() => {
    if (document.activeElement === document.body) focusStart(scroller.current!);
  }, []);
  return (
    <div className={styles.page} data-in-pane={isInPane || undefined}>
      {!isInPane && (
        <header className={styles.bar}>
          <BackButton />
          <span
            className={styles.barTitle}
            data-shown={isTitleShown || undefined}
            style={type.display(17, { em: 0.14 })}
            aria-hidden="true"
            {...language}
          >
            {title}
          </span>
        </header>
      )}
      <div
        ref={scroller}
        className={styles.scroller}
        data-testid="kb-scroll"
        onScroll={({ currentTarget }) => setTitleShown(currentTarget.scrollTop > titleGonePixels)}
      >
        <TopFade />
        <div className={styles.content} data-kb-content>
          <TimedReveal>{children}</TimedReveal>
        </div>
      </div>
    </div>
  );
}

type Scroller = React.RefObject<HTMLDivElement | null>;

function useAnchor(scroller: Scroller, anchor: string | undefined): void {
  const isFirst = useRef(true);
  useEffect(() => {
    if (!anchor || !isFirst.current) return;
    isFirst.current = false;
    const element = scroller.current!;
    const part = element.querySelector<HTMLElement>(`[data-anchor="${CSS.escape(anchor)}"]`);
    if (!part) return;
    const above = part.getBoundingClientRect().top - element.getBoundingClientRect().top;
    const top = element.scrollTop + above - 0.05 * element.clientHeight;
    void glideScroll(element, top, { durationMs: 320, curve: arrive });
  }, [scroller, anchor]);
}
