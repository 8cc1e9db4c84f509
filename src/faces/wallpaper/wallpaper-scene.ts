import type { Text } from '#l10n/text.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { WallpaperSceneTime } from '../painting/scene-time.ts';

/** What most painters need to know. */
export interface WallpaperScene {
  readonly time: WallpaperSceneTime;
  readonly text: Text;
  readonly skin: Skin;
  /** The quieter picture, which lies behind icons. */
  readonly isHome: boolean;
  readonly showsYear: boolean;
}

/** All pictures are laid out on a canvas so wide. */
export const wallpaperWidth = 375;

/** Draws a whole picture; sharpness is in pixels to a unit of its size. */
export type WallpaperPainter = (pen: Pen, size: Size, sharpness: number) => void;
