import { Painted } from '#ui/icons/painted.tsx';
import { paintPaperSheen } from '#ui/icons/paper-painters.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { cardSize } from './full-sign-layout.ts';

const paint = (pen: CanvasRenderingContext2D, size: Size) =>
  paintPaperSheen(pen, size, { radius: 6 });

/** What is left of a card when its print has gone. */
export const BarePaper = () => <Painted {...cardSize} paint={paint} />;
