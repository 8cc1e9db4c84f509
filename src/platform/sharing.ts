import type { Edges } from './window.ts';

/** How a device's share sheet was left. */
export interface ShareResult {
  readonly status: 'shared' | 'dismissed' | 'unavailable';
  /** The app that took it, by whatever name the device has for it. */
  readonly target?: string;
}

export interface Sharing {
  /** Whether pictures can be handed to other apps here. */
  readonly takesPictures: () => boolean;
  /**
   * Opens the device's share sheet for all files together; to be called within a tap. Some devices
   * let it grow out of the button that it was tapped on.
   */
  readonly share: (files: readonly File[], origin?: Edges) => Promise<ShareResult>;
}

const sample = () => new File([''], 'picture.png', { type: 'image/png' });

export const browserSharing: Sharing = {
  takesPictures: () => navigator.canShare?.({ files: [sample()] }) ?? false,

  async share(given) {
    const files = [...given];
    if (!navigator.canShare?.({ files })) return { status: 'unavailable' };
    try {
      await navigator.share({ files });
      return { status: 'shared' };
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError')
        return { status: 'dismissed' };
      throw error;
    }
  },
};
