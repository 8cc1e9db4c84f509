import type { Size } from '#ui/layout/device-layout.ts';
import type { WindowData } from '#ui/layout/window-data.tsx';

/** Scenes are laid out at this size, and then only scaled. */
export const canvasSize: Size = { width: 402, height: 444 };
const ratio = canvasSize.width / canvasSize.height;

const widest = 560;
/** Above, between and below the words; they themselves grow with their letters. */
const gaps = 140;
const wordsHeight = 160;
/** Smaller than this nobody sees what it shows: the page scrolls instead. */
const smallest = 150;

/** What a page leaves to its scene: beside the words in a low window, else above them. */
export function sceneSize(page: Size, { size, textScale }: WindowData): Size {
  const isBeside = size.height < 480;
  const room = isBeside
    ? { width: page.width * 0.45, height: page.height - 24 }
    : { width: page.width, height: page.height - gaps - wordsHeight * textScale };
  const width = Math.min(room.width, widest, Math.max(smallest, room.height * ratio));
  return { width, height: width / ratio };
}

export const sceneScale = ({ width }: Size): number => width / canvasSize.width;
