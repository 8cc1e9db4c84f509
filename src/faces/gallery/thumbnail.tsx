/*
 * Draws the small pictures of the gallery and the badge on the live one. A thumbnail turns its CSS
 * width into device pixels and has the queue render that size, with a swatch in its place until
 * then. The same conversion sizes the large preview, so both share one limit of sharpness.
 */
import { useText } from '#l10n/use-text.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import type { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import { RenderedWallpaperImage } from '../wallpaper/rendered-wallpaper-image.tsx';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import type { WallpaperStyle } from '../wallpaper/wallpaper-style.ts';
import { pictureSizeOf } from './frame-size.ts';
import { SwatchPlaceholder } from './swatch-placeholder.tsx';
import styles from './thumbnail.module.css';
import { presentName } from './tile-names.ts';

/** More can't be seen. */
const sharpest = 3;

/**
 * A width of 72 gives 144 at a ratio of 2, and 216 at 3 or above. Rounding keeps whole pixels
 * where the ratio is a fraction.
 */
export const pixelsOf = (width: number): number =>
  Math.round(width * Math.min(sharpest, devicePixelRatio));

interface ThumbnailProps {
  readonly queue: WallpaperRenderQueue;
  /** Nothing while it can't be told what to show. */
  readonly request: WallpaperRenderRequest | undefined;
  readonly width: number;
  readonly isWaiting?: boolean;
}

/** Fills its box with a small picture. */
export function Thumbnail({ queue, request, width, isWaiting = true }: ThumbnailProps) {
  // Stands in both for a missing request and for a picture still being rendered.
  const swatch = <SwatchPlaceholder ink="var(--ink)" ground="var(--raised)" isStill={!isWaiting} />;
  if (!request) return swatch;
  return (
    <RenderedWallpaperImage
      queue={queue}
      request={request}
      size={pictureSizeOf(pixelsOf(width))}
      className={styles.picture}
      placeholder={swatch}
    />
  );
}

interface LiveBadgeProps {
  readonly style: WallpaperStyle;
  /**
   * The letters may be at most two pixels larger: a size of 10 is held to 12px.
   */
  readonly size: number;
}

/** Marks the picture of the present among its samples. */
export function LiveBadge({ style, size }: LiveBadgeProps) {
  const text = useText();
  const type = useType();
  // Its picture doesn't grow with the reader's letters.
  const letters = atMost(`${size + 2}px`, type.plain(size, { height: 1.3, em: 0.1 }));
  return (
    <span className={styles.badge} style={letters}>
      <FittedText>{presentName(text, style)}</FittedText>
    </span>
  );
}
