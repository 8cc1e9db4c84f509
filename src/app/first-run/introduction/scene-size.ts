import type { Size } from '#ui/layout/device-layout.ts';
import type { WindowData } from '#ui/layout/window-data.tsx';

/** Scenes are laid out at this size, and then only scaled. */
export const canvasSize: Size = { width: 402, height: 444 };
const ratio = canvasSize.width / canvasSize.height;

const widest = 560;
/** Smaller than this nobody sees what it shows: the page scrolls instead. */
const smallest = 150;

/** Above the scene, between it and the words, and below them. */
export const pageGaps = ({ size: { height } }: WindowData): readonly [number, number, number] =>
  height < 480 ? [12, 0, 12] : height < 640 ? [20, 24, 16] : [44, 40, 24];

/** What a page leaves to its scene: beside the words in a low window, else above them. */
export function sceneSize(page: Size, wordsHeight: number, window: WindowData): Size {
  const isBeside = window.size.height < 480;
  const [above, between, below] = pageGaps(window);
  const height = page.height - above - between - below;
  const room = isBeside
    ? { width: page.width * 0.42, height }
    : { width: page.width, height: height - wordsHeight };
  const width = Math.min(room.width, widest, Math.max(smallest, room.height * ratio));
  return { width, height: width / ratio };
}

export const sceneScale = ({ width }: Size): number => width / canvasSize.width;
