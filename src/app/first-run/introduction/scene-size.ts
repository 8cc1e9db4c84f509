import type { Size } from '#ui/layout/device-layout.ts';
import type { WindowData } from '#ui/layout/window-data.tsx';

/** Scenes are laid out at this size, and then only scaled. */
export const canvasSize: Size = { width: 402, height: 444 };
const ratio = canvasSize.width / canvasSize.height;

const widest = 560;
/** Smaller than this nobody sees what it shows: the page scrolls instead. */
const smallest = 150;

export interface PageRoom {
  readonly gaps: { readonly above: number; readonly between: number; readonly below: number };
  readonly scene: Size;
  /** The words need more than there is. */
  readonly scrolls: boolean;
}

const gapsIn = (windowHeight: number): PageRoom['gaps'] =>
  windowHeight < 640
    ? { above: 20, between: 24, below: 16 }
    : { above: 44, between: 40, below: 24 };

/** What a page leaves to its scene: beside the words in a low window, else above them. */
export function roomOn(page: Size, wordsHeight: number, window: WindowData): PageRoom {
  const isBeside = window.size.height < 480;
  const gaps = isBeside ? { above: 12, between: 0, below: 12 } : gapsIn(window.size.height);
  const height = page.height - gaps.above - gaps.between - gaps.below;
  const room = isBeside
    ? { width: page.width * 0.42, height }
    : { width: page.width, height: height - wordsHeight };
  const width = Math.min(room.width, widest, Math.max(smallest, room.height * ratio));
  const scene = { width, height: width / ratio };
  const taken = isBeside ? Math.max(scene.height, wordsHeight) : scene.height + wordsHeight;
  return { gaps, scene, scrolls: taken > height + 1 };
}

export const sceneScale = ({ width }: Size): number => width / canvasSize.width;
