import { loadImage } from '#services/sharing/load-image.ts';
import inkLockup from '../../../assets/brand/share-lockup-ink.png';
import whiteLockup from '../../../assets/brand/share-lockup-white.png';
import seal from '../../../assets/brand/share-seal.png';

/** What stands on every picture of a sky. */
export interface ShareBrandImages {
  readonly whiteLockup: HTMLImageElement;
  readonly inkLockup: HTMLImageElement;
  readonly seal: HTMLImageElement;
}

let loading: Promise<ShareBrandImages> | undefined;

async function load(): Promise<ShareBrandImages> {
  const images = await Promise.all([whiteLockup, inkLockup, seal].map(loadImage));
  return { whiteLockup: images[0]!, inkLockup: images[1]!, seal: images[2]! };
}

/** Loaded once; after a failure the next call tries again. */
export function loadBrandShareImages(): Promise<ShareBrandImages> {
  loading ??= load().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}
