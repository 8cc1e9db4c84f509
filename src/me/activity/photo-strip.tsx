/*
 * Lays out photos in two forms: a strip inside a timeline row, which shows the first few and
 * counts the rest, and a grid in which each photo opens its sign. Both measure their own width to
 * choose three or four places to a line and pass that number to the stylesheet as a custom
 * property. The strip has no taps of its own, because the row around it is already pressable.
 */
import { type CSSProperties, memo } from 'react';
import type { ShelfPhotoEntry } from '#days/shelf-entries.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { SmallPhoto } from '#reading/card/photos/small-photo.tsx';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { ItemSize } from '#ui/layout/use-growing-list.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { openSignFromMe } from '../open-sign.ts';
import styles from './activity.module.css';

interface MePhotoStripProps {
  /** The latest first. */
  readonly photos: readonly ShelfPhotoEntry[];
  /**
   * Allows four places if the width suffices; a strip without it stays at three however wide it
   * is.
   */
  readonly isWide: boolean;
}

/**
 * The cast is needed because CSSProperties does not know custom properties.
 */
const placesStyle = (places: number) => ({ '--places': places }) as CSSProperties;

/** From here on a line has room for four. */
const wideFrom = 560;

/**
 * Replaces the timeline's rowSize when the photos are shown as a grid.
 */
export const photoSize: ItemSize = { atOnce: 24, pixelsEach: 38 };

/** The first photos of a row, and how many more there are. */
export function MePhotoStrip({ photos, isWide }: MePhotoStripProps) {
  const type = useType();
  const [ref, size] = useSize<HTMLSpanElement>();
  // Until the width is measured there are three places. Then 559 still gives three and 560 gives
  // four.
  const places = isWide && size && size.width >= wideFrom ? 4 : 3;
  const shown = photos.slice(0, places);
  // Ten photos in four places leave 6, written as +6 over the last one shown. Three photos or
  // fewer leave 0 and no mark.
  const more = photos.length - shown.length;
  return (
    <span ref={ref} className={styles.photos} style={placesStyle(places)}>
      {shown.map(({ photo }, place) => (
        <span key={photoKey(photo)} className={styles.mat} data-testid={`me-photo-thumb-${place}`}>
          <SmallPhoto photo={photo} />
          {more > 0 && place === shown.length - 1 && (
            <span className={styles.more} style={type.plain(10.5)} data-testid="me-photo-more">
              +{more}
            </span>
          )}
        </span>
      ))}
    </span>
  );
}

interface PhotoTileProps extends ShelfPhotoEntry {
  readonly onOpen?: (() => void) | undefined;
}

/**
 * The entry is spread into separate props, so memo can skip a tile whose values are unchanged even
 * if the entry object is new. An onOpen made afresh on each render would defeat this.
 */
const PhotoTile = memo(function PhotoTile({ photo, sign, onOpen }: PhotoTileProps) {
  const text = useText();
  return (
    <Pressable
      className={styles.mat}
      press={{ scale: 0.98 }}
      onTap={() => {
        // Runs before the sign opens, so the caller can act first.
        onOpen?.();
        openSignFromMe(sign);
      }}
    >
      <span className={readerStyles.forReaders}>
        {joinTexts(text, [lunarDateText(text, sign.calendar.lunarDate), signListTitle(text, sign)])}
      </span>
      <SmallPhoto photo={photo} />
    </Pressable>
  );
});

interface MePhotoGridProps {
  readonly photos: readonly ShelfPhotoEntry[];
  readonly onOpen?: () => void;
}

/** All photos of a month, each leading to its sign. */
export function MePhotoGrid({ photos, onOpen }: MePhotoGridProps) {
  const [ref, size] = useSize<HTMLDivElement>();
  // Unlike the strip, the grid needs no isWide; its width alone decides.
  const places = size && size.width >= wideFrom ? 4 : 3;
  return (
    <div ref={ref} className={styles.photos} style={placesStyle(places)}>
      {photos.map((entry) => (
        <PhotoTile key={`${entry.sign.id} ${photoKey(entry.photo)}`} {...entry} onOpen={onOpen} />
      ))}
    </div>
  );
}
