import { pause } from '#base/pause.ts';
import { browserPictures, type Pictures } from './pictures.ts';
import { browserSharing, type Sharing } from './sharing.ts';

export type WallpaperTarget = 'lock' | 'home' | 'both';
export type WallpaperApplyResult = 'applied' | 'failed' | 'unsupported';

/**
 * How saving ended. `untouched` is what a device says that opens its share sheet only straight from
 * a tap, when the last one was too long ago.
 */
export type WallpaperSaveResult =
  'savedToAlbum' | 'savedWithoutAlbum' | 'denied' | 'failed' | 'dismissed' | 'untouched';

export const isSaved = (result: WallpaperSaveResult): boolean =>
  result === 'savedToAlbum' || result === 'savedWithoutAlbum';

/** Where the device takes wallpapers. */
export interface WallpaperService {
  /** Whether the app can set them itself. */
  isSupported(): Promise<boolean>;
  apply(png: Blob, target: Exclude<WallpaperTarget, 'both'>): Promise<WallpaperApplyResult>;
  /** Puts pictures among the user's photos; to be called within a tap. */
  saveToGallery(pictures: readonly File[], album: string): Promise<WallpaperSaveResult>;
  /** Where the user lets the app at the photos. */
  openAppSettings(): Promise<void>;
}

/** Some browsers drop a download when the next one begins at once. */
const betweenDownloadsMs = 400;

interface WallpaperRoads {
  readonly sharing: Sharing;
  readonly pictures: Pick<Pictures, 'save'>;
  /** Only the share sheet of a phone or tablet leads to its photos. */
  readonly isHandheld: () => boolean;
}

/** A browser sets no wallpapers, and leaves it to the user where pictures go. */
export const wallpapersBy = ({
  sharing,
  pictures,
  isHandheld,
}: WallpaperRoads): WallpaperService => ({
  isSupported: async () => false,
  apply: async () => 'unsupported',
  openAppSettings: async () => {},

  async saveToGallery(files) {
    try {
      if (isHandheld() && sharing.takesPictures()) {
        const { status } = await sharing.share(files);
        if (status !== 'unavailable')
          return status === 'shared' ? 'savedWithoutAlbum' : 'dismissed';
      }
      for (const [place, file] of files.entries()) {
        if (place > 0) await pause(betweenDownloadsMs);
        pictures.save(file, file.name);
      }
      return 'savedWithoutAlbum';
    } catch (error) {
      if (error instanceof DOMException && error.name === 'NotAllowedError') return 'untouched';
      console.warn(`wallpaper save failed: ${error}`);
      return 'failed';
    }
  },
});

export const browserWallpapers = wallpapersBy({
  sharing: browserSharing,
  pictures: browserPictures,
  isHandheld: () => matchMedia('(pointer: coarse)').matches,
});
