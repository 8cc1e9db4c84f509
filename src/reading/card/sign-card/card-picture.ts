import { cardSize } from '../viewer/full-sign-layout.ts';
import type { SignCardHandle } from './sign-page-card.tsx';

/** A copy of a card as it looks now, with so many pixels for each of its units. */
export function pictureOfCard(card: SignCardHandle, density: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(cardSize.width * density);
  canvas.height = Math.round(cardSize.height * density);
  const pen = canvas.getContext('2d')!;
  pen.scale(density, density);
  card.paintCopy(pen);
  return canvas;
}
