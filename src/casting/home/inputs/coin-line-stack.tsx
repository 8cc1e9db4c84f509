/*
 * Shows the three slots where coins come to rest, the six lines thrown so far and, after the
 * sixth, the name of the hexagram. Which lines exist comes from the home view; how far the newest
 * one has appeared comes from coins.toss, whose value is painted straight into styles. In the
 * other direction the component tells the coins where their slots are, through coins.cardEdge, and
 * calls coins.castFrame.notify when the layout may have moved.
 */
import { useEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { hexagramForLines } from '#signs/tables/hexagram-lines.ts';
import {
  hexagramCharacterOrTitle,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { useType } from '#ui/controls/use-type.ts';
import { easeOut } from '#ui/motion/curves.ts';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { shareOf } from '../coins/final-toss.ts';
import { landedAt } from '../coins/toss.ts';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { hasShortCard } from '../panel/home-layout.ts';
import { usePageStep } from '../panel/page-step.ts';
import styles from './coin-line-stack.module.css';

/**
 * Indexed by place, with 0 for the bottom line. The stack renders the places from 5 down to 0, so
 * the first throw stands lowest.
 */
const lineNames = ['初', '二', '三', '四', '五', '上'];
/**
 * A line is the number thrown, 6 to 9. The odd ones are whole, the even ones broken; the outer
 * two, 6 and 9, also get the moving mark. So 6 is broken and marked, 7 is whole and unmarked.
 */
const isYang = (line: number): boolean => line === 7 || line === 9;
const isMoving = (line: number): boolean => line === 6 || line === 9;

/** The places where coins lie on the page, and the lines that they have given. */
export function CoinLineStack() {
  const home = useHome();
  const { coins } = home;
  const lines = useHomeView().castInput.coins;
  const step = usePageStep();
  const isStill = useReducedMotion();
  const stack = useRef<HTMLDivElement>(null);
  const slots = useRef<HTMLDivElement>(null);
  const layout = home.panel.layout;

  // The coins get a function and not a position, so each call measures the slots where they are at
  // that moment.
  useEffect(() => {
    // Gives the middle of the slots' lower edge, counted from the stage's corner. A row at left
    // 40, 200 wide, with its bottom at 300, in a stage at left 10 and top 50, gives x = 40 + 100 -
    // 10 = 130 and y = 300 - 50 = 250.
    const ownEdge = () => {
      const row = slots.current;
      const stage = row?.closest('[data-home-stage]');
      // No answer while there is nothing to lie on: after six lines the slots aren't rendered, and
      // a row without height has no usable edge.
      if (!row || !stage || row.offsetHeight < 1) return undefined;
      const { left, width, bottom } = row.getBoundingClientRect();
      const origin = stage.getBoundingClientRect();
      return { x: left + width / 2 - origin.left, y: bottom - origin.top };
    };
    coins.cardEdge = ownEdge;
    return () => {
      // Cleared only if it is still this component's own function; otherwise the cleanup would
      // wipe out one that another instance has set since.
      if (coins.cardEdge === ownEdge) coins.cardEdge = () => undefined;
    };
  }, [coins]);
  // Both variables sit on the container, but only the newest line refers to them. Its bars follow
  // the stretch of the toss from 0.66 to landedAt, its moving mark the stretch from 0.84 to 1.
  const newest = useFollowed<HTMLDivElement>([coins.toss], ({ style }) => {
    const { value } = coins.toss;
    style.setProperty('--newest', `${easeOut(shareOf([0.66, landedAt], value))}`);
    style.setProperty('--newest-mark', `${easeOut(shareOf([0.84, 1], value))}`);
  });
  // The coins lie on the page, but are drawn over it: they follow wherever it puts them.
  useEffect(() => {
    const follow = () => coins.castFrame.notify();
    // An observer also reports once when it begins to watch, so the coins are told of the first
    // layout too.
    const observer = new ResizeObserver(follow);
    observer.observe(stack.current!);
    observer.observe(newest.current!);
    // Scroll events of inner elements don't bubble up to the window; the capture phase catches
    // them there. Removing the listener needs the same capture flag, or it would stay.
    addEventListener('scroll', follow, { capture: true, passive: true });
    return () => {
      observer.disconnect();
      removeEventListener('scroll', follow, true);
    };
    // Only once: whoever is told draws the page again.
  }, [coins, newest]);

  return (
    <div
      ref={stack}
      className={styles.stack}
      data-compact={(layout && hasShortCard(layout)) || undefined}
      data-wide={layout?.isSideBySide || undefined}
      data-still={isStill || undefined}
    >
      {lines.length < 6 && (
        <>
          <StaggeredReveal progress={step} enter={1} leave={2}>
            <div ref={slots} className={styles.slots}>
              <span />
              <span />
              <span />
            </div>
          </StaggeredReveal>
          <div className={styles.underSlots} />
        </>
      )}
      <div className={styles.above} />
      <StaggeredReveal progress={step} enter={1} leave={2}>
        <div ref={newest} className={styles.lines} aria-hidden>
          {[5, 4, 3, 2, 1, 0].map((place) => (
            <CoinLine
              key={place}
              place={place}
              line={lines[place]}
              isNewest={place === lines.length - 1}
            />
          ))}
        </div>
      </StaggeredReveal>
      <div className={styles.underLines} />
      <div className={styles.between} />
      <StaggeredReveal progress={step} enter={2} leave={2}>
        <HexagramName lines={lines} />
      </StaggeredReveal>
      <div className={styles.between} />
    </div>
  );
}

interface CoinLineProps {
  readonly place: number;
  /** 6 to 9; none while it isn't thrown. */
  readonly line: number | undefined;
  readonly isNewest: boolean;
}

function CoinLine({ place, line, isNewest }: CoinLineProps) {
  const type = useType();
  // With three lines thrown, place 2 is the newest and follows the toss, places 0 and 1 stay at 1,
  // and places 3 to 5 stay at 0.
  const appear = line === undefined ? '0' : isNewest ? 'var(--newest)' : '1';
  const mark = isNewest ? 'var(--newest-mark)' : '1';
  // A line that isn't thrown yet counts as unbroken, so it keeps a single bar.
  const isBroken = line !== undefined && !isYang(line);
  return (
    <div className={styles.line} style={{ '--appear': appear, '--mark': mark } as object}>
      <span className={styles.name} style={type.serif(11.5, { height: 16 / 11.5, em: 0.1 })}>
        {lineNames[place]}
      </span>
      <span className={styles.track} />
      <span className={styles.bars} data-broken={isBroken || undefined}>
        <span />
        {isBroken && <span />}
      </span>
      {line !== undefined && isMoving(line) && <span className={styles.mark} />}
    </div>
  );
}

function HexagramName({ lines }: { readonly lines: readonly number[] }) {
  const { coins } = useHome();
  const text = useText();
  const type = useType();
  const isComplete = lines.length === 6;
  // Six lines alone don't show the name, since the last one is in the list while its toss still
  // runs. It waits until the toss has reached landedAt.
  const ref = useFollowed<HTMLDivElement>([coins.toss], ({ style }) => {
    style.opacity = isComplete && coins.toss.value >= landedAt ? '1' : '0';
  });
  const hexagram = isComplete ? hexagramForLines(lines.map(isYang)) : undefined;
  return (
    <div ref={ref} className={styles.hexagram} data-testid="coins-hex-name">
      {hexagram && (
        <>
          <span className={styles.hexagramName} style={type.serif(19, { height: 1.263, em: 0.12 })}>
            {hexagramCharacterOrTitle(text, hexagram)}
          </span>
          <span style={{ ...type.serif(15, { height: 1.6 }), marginInline: 9 }}>·</span>
          <span style={type.serif(15, { height: 1.6, em: 0.14 })}>
            {localizedHexagramImage(text, hexagram)}
          </span>
        </>
      )}
    </div>
  );
}
