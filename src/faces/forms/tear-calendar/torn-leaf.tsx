/*
 * Lets a torn page fall on a canvas of its own. Leaf and shadow are drawn once as pictures, and
 * each frame then shows them moved, turned and clipped by the pose for the time passed. Once there
 * is no pose left, the owner is told. Cleanup stops the loop before it closes the pictures, since
 * a later frame would still draw them.
 */
import { useLayoutEffect, useRef } from 'react';
import { radiansPerDegree } from '#calendar/angles.ts';
import { sharpPen } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture } from '#ui/texture/picture-host.ts';
import { cachedLinearGradient, type GradientStop } from '#ui/texture/shaders.ts';
import { paintTearSheet, type TearSheet } from './paint-tear.ts';
import { type TearPose, tearPose } from './tear-pose.ts';

interface TornLeafProps {
  readonly size: Size;
  readonly sheet: TearSheet;
  readonly onGone: () => void;
}

/** Yesterday's page on its way down. */
export function TornLeaf({ size, sheet, onGone }: TornLeafProps) {
  const ref = useRef<HTMLCanvasElement>(null);
  // A new size makes new pictures and starts the fall over; a new sheet or callback alone does
  // not.
  const { width, height } = size;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a leaf falls as it was torn off
  useLayoutEffect(() => {
    const pen = sharpPen(ref.current!, { width, height });
    const leaf = tornLeaf({ width, height }, sheet);
    // Today's page would be seen for a moment before it is due.
    leaf.paint(pen, tearPose(0)!);
    let startMs: number | undefined;
    const stop = everyFrame((nowMs) => {
      // Time runs from the first frame, so a slow start does not skip part of the movement.
      startMs ??= nowMs;
      const pose = tearPose(nowMs - startMs);
      if (pose) leaf.paint(pen, pose);
      else onGone();
      return pose !== undefined;
    });
    return () => {
      stop();
      leaf.drop();
    };
  }, [width, height]);
  return <canvas ref={ref} style={{ position: 'absolute', inset: 0, width, height }} aria-hidden />;
}

/** Shadows are soft, so a small picture of one is enough. */
const shadowSharpness = 1 / 8;
/**
 * The peel that the pose keeps from 620 ms on. The shadow is drawn once with this corner missing,
 * whatever the peel of the moment.
 */
const loosePeel = 320;

/** The page without the corner that has come loose. */
function outline(pen: Pen, { width, height }: Size, peel: number): void {
  // With a peel of 0 both cut points meet in the corner, and the outline is the full rectangle.
  pen.beginPath();
  pen.moveTo(0, 0);
  pen.lineTo(width, 0);
  pen.lineTo(width, height - peel);
  pen.lineTo(width - peel, height);
  pen.lineTo(0, height);
  pen.closePath();
}

/** Pictures of the leaf and its shadow, since each frame only moves them. */
function tornLeaf(size: Size, sheet: TearSheet) {
  const { width, height } = size;
  const { scale } = sheet.paper;
  const leaf = drawPicture(size, devicePixelRatio, (pen) => paintTearSheet(pen, size, sheet));
  const margin = 60 * scale;
  const around = { width: width + 2 * margin, height: height + 2 * margin };
  const shadow = drawPicture(around, shadowSharpness, (pen) => {
    // Only the shadow is wanted, so the shape is drawn far off to the left and the offset brings
    // its shadow back. Canvas shadows ignore the transform, hence the factor on blur and offset:
    // for a picture 1000 wide, the shape moves by 4000 and the shadow returns by 4000 / 8 = 500.
    const away = 4 * around.width;
    pen.shadowColor = 'rgb(0 0 0 / 0.25)';
    pen.shadowBlur = 2 * 20 * scale * shadowSharpness;
    pen.shadowOffsetX = away * shadowSharpness;
    pen.translate(margin - away, margin);
    outline(pen, size, loosePeel * scale);
    pen.fill();
  });
  return {
    paint(pen: CanvasRenderingContext2D, { peel, right, down, degrees }: TearPose): void {
      pen.clearRect(0, 0, width, height);
      pen.save();
      // The leaf turns about the middle of its upper edge: the origin goes there, and after the
      // turn back to the corner.
      pen.translate(right * scale + width / 2, down * scale);
      pen.rotate(degrees * radiansPerDegree);
      pen.translate(-width / 2, 0);
      // True only after 450 ms, when the leaf starts to leave the pad; until then it casts no
      // shadow.
      if (peel > 260)
        pen.drawImage(shadow, -margin, 18 * scale - margin, around.width, around.height);
      // Keeps the clip to the leaf alone. The corner lies outside of the outline and would
      // otherwise be cut away.
      pen.save();
      outline(pen, size, peel * scale);
      pen.clip();
      pen.drawImage(leaf, 0, 0, width, height);
      pen.restore();
      paintCorner(pen, size, peel * scale, sheet.isNight);
      pen.restore();
    },
    drop(): void {
      leaf.close();
      shadow.close();
    },
  };
}

const dayBack: readonly GradientStop[] = [
  [0, 0xfffdfcf9],
  [0.5, 0xffe9e6df],
  [1, 0xffd3cfc6],
];
const nightBack: readonly GradientStop[] = [
  [0, 0xff3a332d],
  [1, 0xff221d19],
];

/** What has come loose, folded back. */
function paintCorner(pen: Pen, { width, height }: Size, peel: number, isNight: boolean): void {
  if (peel <= 0) return;
  pen.beginPath();
  pen.moveTo(width, height - peel);
  pen.lineTo(width - peel, height);
  pen.lineTo(width, height);
  pen.closePath();
  // The gradient crosses the square around the corner, and the fold lies at its middle. The
  // triangle therefore shows only the stops from 0.5 to 1.
  const [start, end] = [
    { x: width - peel, y: height - peel },
    { x: width, y: height },
  ];
  pen.fillStyle = cachedLinearGradient(start, end, isNight ? nightBack : dayBack);
  pen.fill();
}
