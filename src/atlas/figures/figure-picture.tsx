/*
 * Shows a drawing function's work on a canvas that exists only while the picture is near the view.
 * Each skin on show gets its own Sheet, which hands its drawing to drawSoon so that many pictures
 * share the time of a frame. A sheet draws anew when the function, skin, size or overhang changes,
 * so callers must keep the function's identity stable between renders.
 */
import { useLayoutEffect, useRef } from 'react';
import { identityOf } from '#base/identity.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { sharpPen } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useNearView } from '#ui/layout/use-near-view.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawSoon } from './drawing-queue.ts';
import styles from './figure-picture.module.css';
import { type FigureStyle, figureStyleForSkin } from './figure-style.ts';

/**
 * The size is that of the box without its overhang, and the origin is the box's corner.
 */
export type DrawFigure = (pen: Pen, size: Size, style: FigureStyle) => void;

interface Overhang {
  readonly x: number;
  readonly y: number;
}

const none: Overhang = { x: 0, y: 0 };

interface FigurePictureProps extends Size {
  /** Another function draws anew. */
  readonly draw: DrawFigure;
  /** How far the drawing may reach beyond its box. */
  readonly overhang?: Overhang;
  readonly className?: string;
}

/** A figure that is drawn once a skin: while two fade into each other, so do its pictures. */
export function FigurePicture({ draw, overhang = none, className, ...size }: FigurePictureProps) {
  const skin = useSkin();
  const [ref, isNear] = useNearView();
  // A blend with a share of 0.25 shows the old skin at 0.75 and the new one at 0.25.
  const shown = skin.blend
    ? ([
        [skin.blend.from, 1 - skin.blend.share],
        [skin.blend.to, skin.blend.share],
      ] as const)
    : ([[skin, 1]] as const);
  return (
    <div
      ref={ref}
      className={classNames(styles.picture, className)}
      style={size}
      aria-hidden="true"
    >
      {isNear &&
        shown.map(([from, opacity]) => (
          // The picture of a skin stays the same element from the fade to the rest.
          <Sheet key={identityOf(from)} {...{ draw, overhang, size, skin: from, opacity }} />
        ))}
    </div>
  );
}

interface SheetProps {
  readonly draw: DrawFigure;
  readonly overhang: Overhang;
  readonly size: Size;
  readonly skin: Skin;
  readonly opacity: number;
}

function Sheet({ draw, overhang: { x, y }, size: { width, height }, skin, opacity }: SheetProps) {
  const ref = useRef<HTMLCanvasElement>(null);
  const sheet = { width: width + 2 * x, height: height + 2 * y };
  // The opacity isn't among the dependencies, so a fade changes only the element's style. The
  // overhang is taken apart into x and y because a caller may pass a new object at each render.
  useLayoutEffect(() => {
    const canvas = ref.current!;
    const drawAll = () => {
      const pen = sharpPen(canvas, { width: width + 2 * x, height: height + 2 * y });
      // The canvas begins x and y before the box, so this puts the figure's origin back at the
      // box's corner.
      pen.translate(x, y);
      draw(pen, { width, height }, figureStyleForSkin(skin));
    };
    const callOff = drawSoon(drawAll);
    const stop = whenBlank(canvas, () => void drawSoon(drawAll));
    return () => {
      stop();
      callOff();
    };
  }, [draw, skin, x, y, width, height]);
  return (
    <canvas ref={ref} className={styles.sheet} style={{ ...sheet, left: -x, top: -y, opacity }} />
  );
}
