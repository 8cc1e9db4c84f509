/*
 * Wraps the painting functions as components, each handing FigurePicture a size, an overhang and a
 * function to draw with. That function is either kept by useCallback or defined once for the
 * module, because a new one makes the picture draw again. Hexagrams are painted in the composite's
 * own units and scaled to the wanted width, so their height and overhang follow from the same
 * ratio.
 */
import { useCallback } from 'react';
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintCentreFigure } from './centre-figure.ts';
import { type DrawFigure, FigurePicture } from './figure-picture.tsx';
import type { FigureStyle } from './figure-style.ts';
import { paintRingBackdrop } from './motifs/ring-backdrop.ts';
import { paintTermMotif } from './motifs/term-motif.ts';
import {
  type CompositeLayer,
  compositeLayers,
  compositeSize,
  drawCompositeLayer,
} from './scenes/hexagram-composite.ts';
import type { FigureDetail, ScenePlacement } from './scenes/scene-brush.ts';
import { drawTrigramFigure } from './scenes/trigram-figure.ts';

interface TrigramFigureProps extends Size {
  readonly trigram: Trigram;
  readonly placement?: ScenePlacement;
}

export function TrigramFigure({ trigram, placement = 'upper', ...size }: TrigramFigureProps) {
  // Width and height come in as arguments, so they needn't be dependencies; a new size makes the
  // sheet draw again by itself.
  const draw: DrawFigure = useCallback(
    (pen, { width, height }, style) => {
      const box = { left: 0, top: 0, width, height };
      drawTrigramFigure(pen, trigram, { box, style, placement, detail: 'full' });
    },
    [trigram, placement],
  );
  return <FigurePicture {...size} draw={draw} />;
}

/**
 * Needs no useCallback, as paintCentreFigure already has the shape of a DrawFigure and is the same
 * function at every render.
 */
export function CentreFigure(size: Size) {
  return <FigurePicture {...size} draw={paintCentreFigure} />;
}

/** How far landscapes reach out of their picture. */
const overhang = 40;

/**
 * Keeps the composite's proportions: half its width gives half its height.
 */
const compositeHeight = (width: number): number =>
  (width * compositeSize.height) / compositeSize.width;

interface HexagramArtProps {
  readonly number: number;
  readonly width: number;
}

interface WholeArtProps extends HexagramArtProps {
  readonly detail: FigureDetail;
}

/** Both landscapes of a hexagram in one picture. */
export function HexagramArt({ number, width, detail }: WholeArtProps) {
  const draw: DrawFigure = useCallback(
    (pen, size, style) => {
      // Both axes take the ratio of the widths, so the height's ratio can't distort the picture.
      // The overhang is already accounted for by the sheet's own shift.
      pen.scale(size.width / compositeSize.width, size.width / compositeSize.width);
      for (const layer of compositeLayers)
        drawCompositeLayer(pen, number, layer, { style, detail });
    },
    [number, detail],
  );
  // The overhang is told in composite units, so at half the composite's width 40 becomes 20. It is
  // added above and below only; what reaches past the sides is cut off by the canvas.
  const above = (overhang * width) / compositeSize.width;
  return (
    <FigurePicture
      width={width}
      height={compositeHeight(width)}
      overhang={{ x: 0, y: above }}
      draw={draw}
    />
  );
}

/** The small picture beside text. */
export const HexagramArtThumb = (props: HexagramArtProps) => (
  <HexagramArt {...props} detail="thumb" />
);

interface CompositeLayerPictureProps extends HexagramArtProps {
  readonly layer: CompositeLayer;
  readonly className?: string;
}

/** One layer of a large hexagram, for who moves them apart. */
export function CompositeLayerPicture(props: CompositeLayerPictureProps) {
  const { number, width, layer, className } = props;
  const scale = width / compositeSize.width;
  const draw: DrawFigure = useCallback(
    (pen, _, style) => {
      pen.scale(scale, scale);
      drawCompositeLayer(pen, number, layer, { style, detail: 'full' });
    },
    [number, layer, scale],
  );
  return (
    <FigurePicture
      className={className}
      width={width}
      height={compositeHeight(width)}
      overhang={{ x: overhang * scale, y: overhang * scale }}
      draw={draw}
    />
  );
}

/**
 * A side of 120 gets an overhang of 36 all round, which makes a canvas of 192, while the motif is
 * still told a size of 120.
 */
export function TermMotifFigure({ termIndex, side }: { termIndex: number; side: number }) {
  const draw: DrawFigure = useCallback(
    (pen, size, style) => paintTermMotif(pen, size, { termIndex, style }),
    [termIndex],
  );
  return (
    <FigurePicture
      width={side}
      height={side}
      overhang={{ x: 0.3 * side, y: 0.3 * side }}
      draw={draw}
    />
  );
}

/**
 * Takes the radius from the size it is given, so one function for the whole module serves rings of
 * any radius.
 */
const drawBackdrop = (pen: Pen, { width, height }: Size, style: FigureStyle) =>
  paintRingBackdrop(pen, [width / 2, height / 2], { radius: width / 2, style });

/** The ground under a ring of this radius, which it outshines a little. */
export function RingBackdrop({ radius }: { readonly radius: number }) {
  // With a radius of 72 the box is 144 wide and the canvas reaches 25.2 further on each side, 97.2
  // from the middle.
  return (
    <FigurePicture
      width={2 * radius}
      height={2 * radius}
      overhang={{ x: 0.35 * radius, y: 0.35 * radius }}
      draw={drawBackdrop}
    />
  );
}
