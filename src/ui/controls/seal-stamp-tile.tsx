/*
 * Shows a glyph tile whose ink and scale come from one animated progress, 0 for bare and 1 for
 * fully stamped. One effect decides whether the progress jumps or runs, and a listener turns its
 * value into the look that is drawn. A run waits until motion is active and the page on top, then
 * for the delay. The press sound hangs on the same progress, not on a clock of its own.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useMotionSettings } from '../motion/activity.tsx';
import { AnimatedValue } from '../motion/animated-value.ts';
import { linear } from '../motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '../motion/reduced-motion.ts';
import { playSealPress } from '../sound/play-cues.ts';
import { sharedSound } from '../sound/sound-service.ts';
import { GlyphTile, type GlyphTileProps } from './glyph-tile.tsx';
import { tileStampAt, tileTouch } from './stamp-motion.ts';

interface SealStampTileProps extends Omit<GlyphTileProps, 'intensity' | 'sealStyle'> {
  readonly stamped: boolean;
  /** Stamps it before the user's eyes; otherwise the ink is simply there. */
  readonly animateOnShow?: boolean;
  /** Comes down with the sound of a press. */
  readonly presses?: boolean;
  readonly delayMs?: number;
  readonly onStampStart?: () => void;
}

/** A tile that is stamped once its page has come in and lies on top. */
export function SealStampTile(props: SealStampTileProps) {
  const {
    stamped,
    animateOnShow = false,
    presses = false,
    delayMs = 0,
    onStampStart,
    ...tile
  } = props;
  const { active, onTop } = useMotionSettings();
  const [progress] = useState(
    () => new AnimatedValue({ value: stamped && !animateOnShow ? 1 : 0 }),
  );
  const [look, setLook] = useState(() => tileStampAt(progress.value, presses));
  // Remembers that this stamping has begun, so that a later change of the delay or of the page's
  // state doesn't stamp again.
  const begun = useRef(stamped && !animateOnShow);
  const onStart = useRef(onStampStart);
  // The timer calls the newest callback through this ref; as a dependency of the effect, a new
  // function at each render would restart the delay.
  onStart.current = onStampStart;
  const silence = useRef(() => {});
  const mayBegin = active && onTop;

  // A layout effect runs before the ordinary effect below, so the listener is in place when the
  // progress first moves.
  useLayoutEffect(() => {
    const paint = () => setLook(tileStampAt(progress.value, presses && !prefersReducedMotion()));
    return progress.listen(paint);
  }, [progress, presses]);

  useEffect(() => {
    // Taking the stamp away also ends the wait for its sound and lets the next stamping start
    // afresh.
    if (!stamped) {
      silence.current();
      begun.current = false;
      progress.jumpTo(0);
      return;
    }
    if (begun.current) return;
    if (!animateOnShow) {
      begun.current = true;
      progress.jumpTo(1);
      return;
    }
    if (!mayBegin) return;
    // Begun is set inside the timer, not before it. If the page is covered 100 ms into a delay of
    // 300, the cleanup cancels the timer and the full 300 start again later.
    const timer = setTimeout(() => {
      begun.current = true;
      onStart.current?.();
      progress.jumpTo(0);
      void progress.animateTo(1, {
        durationMs: motionDuration(presses ? 300 : 600),
        curve: linear,
      });
      if (presses) silence.current = soundAt(progress, prefersReducedMotion() ? 1 : tileTouch);
    }, delayMs);
    return () => clearTimeout(timer);
  }, [stamped, animateOnShow, mayBegin, presses, delayMs, progress]);

  useEffect(() => () => progress.dispose(), [progress]);

  return (
    <span style={{ display: 'block', scale: stamped ? look.scale : 1 }}>
      <GlyphTile {...tile} intensity={stamped ? look.ink : 0} />
    </span>
  );
}

/** One press sound at the moment in which the stamp touches the paper. */
export function soundAt(progress: AnimatedValue, touch: number): () => void {
  const stop = progress.listen(() => {
    // The first value at or past the touch ends the listening, so later frames stay silent.
    if (progress.value < touch) return;
    stop();
    playSealPress(sharedSound);
  });
  return stop;
}
