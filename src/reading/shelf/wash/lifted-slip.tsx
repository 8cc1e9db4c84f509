/*
 * Shows slips taken off the shelf in a layer over the page while they are pressed, unhooked,
 * dropped or brought back. The wash supplies the list of lifted slips, and each slip's card
 * controller holds the progress of its motion. A pose is worked out from that progress and written
 * straight to the element's styles, so a frame of motion needs no React render. The wash layer
 * gets the slip twice, as elements and as a function that paints the same marks on a canvas.
 */
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { clamp, lerp } from '#base/numbers.ts';
import { cssColor } from '#ui/color/color.ts';
import { heightOf, widthOf } from '#ui/layout/device-layout.ts';
import { cubic, easeInOut, pressDown } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { useValue } from '#ui/use-value.ts';
import { CardWashLayer } from '../../wash/card-wash-layer.tsx';
import { hangingCardFade } from '../../wash/hanging-card-fade.ts';
import type { HookedCardController } from '../../wash/hooked-card-controller.ts';
import type { SlipFace } from '../slip/slip-face.ts';
import {
  type SlipLook,
  slipMarks,
  slipPaper,
  slipRadius,
  todaysPaper,
} from '../slip/slip-marks.ts';
import { paintSlip } from '../slip/slip-painter.ts';
import { SlipPicture } from '../slip/slip-picture.tsx';
import { SlipSheet, TodaySeal } from '../slip/slip-sheet.tsx';
import styles from './lifted-slip.module.css';
import type { LiftedSlip, ShelfWash } from './shelf-wash.ts';

const falling = cubic(0.3, 0, 0.8, 0.15);
const comingBack = cubic(0.05, 0.7, 0.1, 1);

/** How far below the slip's upper edge its hole is, by which it hangs. */
const holeY = 13;

interface Pose {
  readonly scale: number;
  readonly degrees: number;
  /**
   * In pixels; negative values lift the slip.
   */
  readonly down: number;
  readonly opacity: number;
}

function poseOf(card: HookedCardController): Pose {
  const isRestoring = card.phase === 'restoring';
  // With reduced motion the slip neither moves nor turns; it just fades in while it is being
  // restored.
  if (card.reducedMotion)
    return { scale: 1, degrees: 0, down: 0, opacity: isRestoring ? card.restore.value : 1 };
  const press = card.displayedPress;
  const unhook = easeInOut(card.unhook.value);
  const fall = falling(card.fall.value);
  // Stays 1 outside restoring, which cancels both the extra drop and the fade that depend on it.
  const back = isRestoring ? comingBack(card.restore.value) : 1;
  // At full press, unhooked but not yet falling, the slip is at scale 1.03 and 6 px up. Opacity
  // holds until the fall reaches 0.45 and then runs out over the remaining 0.55, so 0.725 is
  // halfway through that stretch. A returning slip starts 24 px low and rises into place.
  return {
    scale: lerp(card.pressScale, 1.03, press),
    degrees: lerp(-1.5 * card.tilt * press - 6 * unhook, -12, fall),
    down: -4 * press - 2 * unhook + 48 * fall + 24 * (1 - back),
    opacity: (1 - pressDown(clamp((card.fall.value - 0.45) / 0.55, 0, 1))) * back,
  };
}

interface LiftedSlipsProps {
  readonly wash: ShelfWash;
  readonly faceOf: (slip: LiftedSlip) => SlipFace;
  readonly isFaded: (slip: LiftedSlip) => boolean;
  readonly look: SlipLook;
}

/** Slips that hang over everything, on their way from the shelf or back to it. */
export function LiftedSlips({ wash, faceOf, isFaded, look }: LiftedSlipsProps) {
  // Rendered into the body, so that clipping and stacking on the shelf do not confine a slip that
  // hangs over it.
  const lifted = useValue(wash.lifted);
  return createPortal(
    lifted.map((slip) => (
      <LiftedSlipView
        key={slip.sign.id}
        slip={slip}
        face={faceOf(slip)}
        isFaded={isFaded(slip)}
        look={look}
      />
    )),
    document.body,
  );
}

interface LiftedSlipViewProps {
  readonly slip: LiftedSlip;
  readonly face: SlipFace;
  readonly isFaded: boolean;
  readonly look: SlipLook;
}

function LiftedSlipView({ slip, face, isFaded, look }: LiftedSlipViewProps) {
  const { card, rect } = slip;
  const size = { width: widthOf(rect), height: heightOf(rect) };
  const hanging = useRef<HTMLDivElement>(null);
  const seal = useRef<HTMLSpanElement>(null);

  // A layout effect sets the first pose before the browser paints; otherwise the slip could show
  // for a frame without it.
  useLayoutEffect(() => {
    const draw = () => {
      const element = hanging.current;
      if (!element) return;
      const { scale, degrees, down, opacity } = poseOf(card);
      const fade = hangingCardFade(card, rect.bottom - rect.top);
      element.style.translate = `0 ${down}px`;
      // Turns about the hole, since the element's transform origin is set there.
      element.style.rotate = `${degrees}deg`;
      // The share for a faded slip multiplies the pose's own opacity, so both fades work together.
      element.style.opacity = `${opacity * (isFaded ? 0.8 : 1)}`;
      element.style.setProperty('--scale', `${scale}`);
      element.style.setProperty('--lift', `${card.displayedPress}`);
      element.style.setProperty('--unhook', `${easeInOut(card.unhook.value)}`);
      element.style.setProperty('--glow', `${fade.opacity}`);
      // The seal is there just for today's slip, so everything that concerns the slip itself has
      // to come before this return.
      if (!seal.current) return;
      seal.current.style.translate = `0 ${fade.offset}px`;
      seal.current.style.opacity = `${fade.opacity}`;
    };
    draw();
    let stopDrawing = () => {};
    const stopListening = card.listen(() => {
      stopDrawing = drawThisFrame(draw);
    });
    // Listening ends first, so that no new drawing is requested after the pending one is
    // cancelled.
    return () => {
      stopListening();
      stopDrawing();
    };
  }, [card, rect, isFaded]);

  function takePicture(pixelRatio: number): HTMLCanvasElement {
    const canvas = document.createElement('canvas');
    // The canvas is sized in device pixels while the pen is scaled to match: a slip of 77 by 188
    // at ratio 3 gets 231 by 564, and the marks keep their page coordinates.
    canvas.width = Math.round(size.width * pixelRatio);
    canvas.height = Math.round(size.height * pixelRatio);
    const pen = canvas.getContext('2d')!;
    pen.scale(pixelRatio, pixelRatio);
    const root = getComputedStyle(document.documentElement);
    // A canvas font does not resolve CSS variables, so the list is read from the root element.
    // Without the fallback an empty value would make the font invalid, and the canvas would ignore
    // it.
    const families = root.getPropertyValue('--body-families') || 'sans-serif';
    paintSlip(pen, size, {
      paper: cssColor(paper),
      marks: slipMarks(size, face, { ...look, families }),
    });
    return canvas;
  }

  // One colour serves the wash layer and the painted picture, so the two agree. The function above
  // reads it when called, which is after this line has run.
  const paper = face.isToday ? todaysPaper : slipPaper;
  return (
    <div
      className={styles.place}
      style={{ left: rect.left, top: rect.top, ...size }}
      aria-hidden="true"
      data-testid="shelf-wash-view"
    >
      <div
        ref={hanging}
        className={styles.hanging}
        style={{ transformOrigin: `50% ${holeY}px` } as CSSProperties}
      >
        <div className={styles.scaled}>
          <SlipSheet isToday={face.isToday} style={{ position: 'absolute', inset: 0 }} />
          <CardWashLayer
            controller={card}
            size={size}
            paperColor={paper}
            radius={slipRadius}
            base={
              <SlipSheet isToday={face.isToday} style={{ height: '100%', boxShadow: 'none' }} />
            }
            takePicture={takePicture}
          >
            <SlipPicture {...size} marks={slipMarks(size, face, look)} />
          </CardWashLayer>
          {face.isToday && <TodaySeal ref={seal} />}
        </div>
      </div>
    </div>
  );
}
