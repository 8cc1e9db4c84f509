/*
 * Draws round seals and animates how they are stamped and taken back. A change of `stamped` starts
 * one of two animated values, and both feed one paint function that writes opacity and scale
 * straight to the element, without rendering again. Whether the glyph is in the page at all is
 * React state, so that it can stay until its fade is over. Surroundings can silence the seals or
 * be told, through a context, while one comes down.
 */
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { cssColor } from '../color/color.ts';
import { AnimatedValue } from '../motion/animated-value.ts';
import { linear } from '../motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '../motion/reduced-motion.ts';
import { sharedSound } from '../sound/sound-service.ts';
import { cssOf, serifTextStyle } from '../text/styles.ts';
import { stampPaper } from './glyph-tile.tsx';
import styles from './seal-stamp.module.css';
import { soundAt } from './seal-stamp-tile.tsx';
import { ringFadeAt, ringStampAt, ringTouch } from './stamp-motion.ts';

interface RoundSealGlyphProps {
  readonly glyph: string;
  readonly diameter: number;
  readonly glyphSize: number;
  readonly tiltRadians?: number;
  /** In place of the character. */
  readonly children?: ReactNode;
}

const sealRed = '#a54436';

/** A red disc with a character in the colour of paper. */
export function RoundSealGlyph(props: RoundSealGlyphProps) {
  const { glyph, diameter, glyphSize, tiltRadians = 0, children } = props;
  // Just the font family is taken from the text style; the size is set below in plain pixels.
  const { fontFamily } = cssOf(serifTextStyle(stampPaper, { size: glyphSize }));
  return (
    <span
      className={styles.ring}
      style={{
        width: diameter,
        height: diameter,
        background: sealRed,
        color: cssColor(stampPaper),
        fontFamily,
        fontSize: glyphSize,
        rotate: tiltRadians ? `${tiltRadians}rad` : undefined,
      }}
      aria-hidden="true"
    >
      {children ?? glyph}
    </span>
  );
}

/** Keeps prompts away while a seal comes down; the call that comes back lets them go on. */
export const StampHold = createContext<() => () => void>(() => () => {});

/** Around seals that only show how it would be. */
export const SilentSeals = createContext(false);

interface GlyphRingProps extends RoundSealGlyphProps {
  readonly stamped: boolean;
  readonly fadeOnly?: boolean;
}

/** A round seal that is stamped with the sound of a press, and fades when it is taken back. */
export function GlyphRing({ stamped, fadeOnly = false, ...seal }: GlyphRingProps) {
  const box = useRef<HTMLSpanElement>(null);
  // A ring that is stamped from the start appears finished, with its stamp at 1 and no animation
  // or sound.
  const [isShown, setShown] = useState(stamped);
  const [motion] = useState(() => ({
    stamp: new AnimatedValue({ value: stamped ? 1 : 0 }),
    fade: new AnimatedValue({ value: 1 }),
  }));
  // The state last acted on. It equals `stamped` at first, which keeps the effect below from
  // stamping on mount.
  const before = useRef(stamped);
  // The refs keep what the contexts held at the first render, so a later change of provider does
  // not reach this ring.
  const takeHold = useRef(useContext(StampHold));
  const isSilent = useRef(useContext(SilentSeals));

  // Painted before the browser shows the frame, so the ring never flashes in the wrong state.
  useLayoutEffect(() => {
    const paint = () => {
      const still = fadeOnly || prefersReducedMotion();
      const { ink, scale } = (still ? ringFadeAt : ringStampAt)(motion.stamp.value);
      // Stamp and fade multiply: full ink with the fade at 0.25 gives an opacity of 0.25.
      box.current!.style.opacity = `${ink * motion.fade.value}`;
      box.current!.style.scale = `${scale}`;
    };
    paint();
    const stops = [motion.stamp.listen(paint), motion.fade.listen(paint)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [motion, fadeOnly]);

  useEffect(() => {
    if (before.current === stamped) return;
    before.current = stamped;
    const { stamp, fade } = motion;
    if (!stamped) {
      sharedSound.selectionHaptic();
      // The glyph goes when the fade has run to its end; a fade cut short by a new stamp must
      // leave it in place.
      void fade
        .animateTo(0, { durationMs: motionDuration(160), curve: linear })
        .then((isGone) => isGone && setShown(false));
      return;
    }
    setShown(true);
    // An earlier fade has left this at 0, which would keep the new stamp invisible.
    fade.jumpTo(1);
    stamp.jumpTo(0);
    let held: (() => void) | undefined = takeHold.current();
    // Called both at the end of the animation and on cleanup; clearing `held` makes the second
    // call do nothing.
    const release = () => {
      held?.();
      held = undefined;
    };
    const silence = isSilent.current ? () => {} : soundAt(stamp, ringTouch);
    void stamp.animateTo(1, { durationMs: 280, curve: linear }).then(release);
    // Runs when the seal is taken back or unmounted, so a stamping that is cut short can't keep
    // prompts away.
    return () => {
      silence();
      release();
    };
  }, [stamped, motion]);

  return (
    <span
      ref={box}
      className={styles.empty}
      style={{ width: seal.diameter, height: seal.diameter }}
    >
      {isShown && <RoundSealGlyph {...seal} />}
    </span>
  );
}
