import type { WallpaperPreviewArgs } from '#services/wallpaper-args.ts';
import type { SkinType } from '#ui/skin/skins.ts';
import type { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import type { WallpaperMoment, WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import type { WallpaperStyle } from '../wallpaper/wallpaper-style.ts';

/** What all parts of the gallery's page share. */
export interface Gallery {
  readonly queue: WallpaperRenderQueue;
  readonly moment: WallpaperMoment;
  readonly skin: SkinType;
  /** The present in a style; nothing while the place is missing that it needs. */
  readonly liveRequest: (style: WallpaperStyle) => WallpaperRenderRequest | undefined;
  /** Nobody knows where the user is. */
  readonly lacksPlace: boolean;
  readonly open: (preview: WallpaperPreviewArgs) => void;
}
