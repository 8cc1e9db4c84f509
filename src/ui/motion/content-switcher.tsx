/*
 * Shows the current content in a box together with the contents it has replaced, for as long as
 * these take to go. `useSwitched` supplies the generation and the leaving entries, and each entry
 * becomes a `Piece` keyed by its generation, so content that turns from current to leaving under
 * the same key keeps its element. The moves run as browser animations outside React's state, and
 * the end of an exit calls `drop` for its generation. Meanwhile the box animates its own height
 * from the old measure to the new one.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { easeInOut, easeOut, leave } from './curves.ts';
import { prefersReducedMotion } from './reduced-motion.ts';
import styles from './switching.module.css';
import { useSwitched } from './use-switched.ts';

/** Settle: the old fades away, then the new one rises. Volume: both move sideways like pages. */
export type SwitchStyle = 'none' | 'settle' | 'volume';

interface ContentSwitcherProps {
  readonly identity: unknown;
  readonly switchStyle: SwitchStyle;
  /** Which way a volume is leafed through. */
  readonly direction?: 1 | -1;
  /** The new content is there at once. */
  readonly keepIncomingStill?: boolean;
  readonly children: ReactNode;
}

type Move = readonly [frames: Keyframe[], timing: KeyframeAnimationOptions];

const crossFadeMs = 150;
const settleHalfMs = 160;

/**
 * Without a move the piece simply stands there, which is what 'none' wants.
 */
function enterMove(style: SwitchStyle, direction: number): Move | undefined {
  if (style === 'none') return undefined;
  if (prefersReducedMotion()) return [[{ opacity: 0 }, { opacity: 1 }], { duration: crossFadeMs }];
  const rest = { opacity: 1, translate: '0 0' };
  // Settling takes turns: the old piece has 160 ms to go, the new one waits as long and rises in
  // the next 160, so 320 in all. The backwards fill keeps it invisible while it waits.
  return style === 'settle'
    ? [
        [{ opacity: 0, translate: '0 6px' }, rest],
        { delay: settleHalfMs, duration: settleHalfMs, easing: easeOut.css, fill: 'backwards' },
      ]
    : [
        [{ opacity: 0, translate: `${24 * direction}px 0` }, rest],
        { duration: 240, easing: easeOut.css },
      ];
}

/**
 * Gives a move for every style, since an old piece is dropped when its animation finishes: even
 * 'none' needs one, of 0 ms.
 */
function exitMove(style: SwitchStyle, direction: number): Move {
  if (style === 'none') return [[{ opacity: 0 }, { opacity: 0 }], { duration: 0 }];
  if (prefersReducedMotion()) return [[{ opacity: 0 }], { duration: crossFadeMs }];
  // With direction 1 the old page goes 24px to the left while the new one comes from 24px to the
  // right; -1 mirrors both.
  const translate = style === 'volume' ? `${-24 * direction}px 0` : '0 0';
  // With a single keyframe the browser starts from the look the piece has at that moment, even
  // half way through its entrance.
  return [[{ opacity: 0, translate }], { duration: settleHalfMs, easing: leave.css }];
}

/** Exchanges whole pieces of a page, and grows or shrinks to the new one's height. */
export function ContentSwitcher({
  identity,
  switchStyle,
  direction = 1,
  keepIncomingStill = false,
  children,
}: ContentSwitcherProps) {
  const { generation, leaving, drop } = useSwitched(identity, children);
  const box = useRef<HTMLDivElement>(null);
  // The height at rest, from which the next change starts; undefined until the first layout.
  const height = useRef<number | undefined>(undefined);

  useLayoutEffect(() => {
    const element = box.current!;
    // Still on the way from an earlier change, it goes on from where it stands.
    const running = generation > 0 ? element.getAnimations() : [];
    const before = running.length > 0 ? element.offsetHeight : height.current;
    // Cancelled between the two measurements: `before` needs the height on the way, the line below
    // the full height of the new content. Caught at 260px between 200 and 300, the box goes on
    // from 260.
    for (const animation of running) animation.cancel();
    height.current = element.offsetHeight;
    if (generation === 0 || before === undefined || before === height.current) return;
    if (prefersReducedMotion() || switchStyle === 'none') return;
    element.animate([{ height: `${before}px` }, { height: `${height.current}px` }], {
      duration: 240,
      easing: easeInOut.css,
    });
  }, [generation, switchStyle]);

  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => {
      // Heights on the way must not be remembered. At rest this picks up content that grows in
      // place, so the next switch starts from the right height.
      if (box.current?.getAnimations().length === 0) height.current = box.current.offsetHeight;
    });
    observer.observe(box.current!);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={box} className={styles.box} style={{ overflow: 'clip', alignItems: 'start' }}>
      {[...leaving, { generation, content: children }].map((shown) => {
        const isOld = shown.generation !== generation;
        const enters = shown.generation > 0 && !keepIncomingStill;
        const enter = enters ? enterMove(switchStyle, direction) : undefined;
        return (
          <Piece
            key={shown.generation}
            move={isOld ? exitMove(switchStyle, direction) : enter}
            onGone={isOld ? () => drop(shown.generation) : undefined}
          >
            {shown.content}
          </Piece>
        );
      })}
    </div>
  );
}

interface PieceProps {
  readonly move?: Move;
  readonly onGone?: () => void;
  readonly children: ReactNode;
}

function Piece({ move, onGone, children }: PieceProps) {
  const ref = useRef<HTMLDivElement>(null);
  const latest = useRef({ move, onGone });
  // The effect runs only when `isLeaving` changes and reads the newest move from here. As
  // dependencies, the fresh objects of each render would start the animation over.
  latest.current = { move, onGone };
  const isLeaving = onGone !== undefined;

  useLayoutEffect(() => {
    const { move, onGone } = latest.current;
    if (!move) return;
    const [frames, timing] = move;
    const animation = ref.current!.animate(frames, {
      ...timing,
      ...(isLeaving && { fill: 'forwards' as const }),
    });
    if (!isLeaving) return;
    animation.onfinish = () => onGone?.();
    // A cancelled animation fires no finish, so a piece that is unmounted early doesn't call
    // `onGone`.
    return () => animation.cancel();
  }, [isLeaving]);

  return (
    <div
      ref={ref}
      className={isLeaving ? styles.leaving : styles.current}
      style={isLeaving ? { bottom: 'auto' } : undefined}
      aria-hidden={isLeaving || undefined}
    >
      {children}
    </div>
  );
}
