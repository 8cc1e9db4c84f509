/*
 * Draws the numeral of a star inside a ring, with fill, ring and numeral coloured from the palette
 * of the given kind of skin. Font size and ring width are worked out from the badge's size, so one
 * number scales the whole badge.
 */
import { cssColor } from '../color/color.ts';
import { nineStarFontSize, nineStarNumeral, nineStarRingWidth } from '../icons/paint-nine-star.ts';
import { nineStarPalette } from '../skin/nine-star-palette.ts';
import type { SkinType } from '../skin/skins.ts';
import { cssOf, serifTextStyle } from '../text/styles.ts';

interface NineStarBadgeProps {
  readonly star: number;
  readonly size: number;
  readonly kind: SkinType;
}

/** A star's number in its colours; an empty place for a number that no star has. */
export function NineStarBadge({ star, size, kind }: NineStarBadgeProps) {
  // Stars count from 1 and the palette from 0: star 1 reads entry 0, while star 0 reads entry -1,
  // finds nothing and leaves a blank of the same size.
  const colors = nineStarPalette(kind)[star - 1];
  const place = { display: 'grid', width: size, height: size, flex: 'none' };
  if (!colors) return <span style={place} />;
  const fontSize = nineStarFontSize(size);
  const { fontFamily } = cssOf(serifTextStyle(colors.numeral, { size: fontSize, latin: false }));
  return (
    <span
      style={{
        ...place,
        placeItems: 'center',
        border: `${nineStarRingWidth(size)}px solid ${cssColor(colors.ring)}`,
        borderRadius: '50%',
        background: cssColor(colors.fill),
        color: cssColor(colors.numeral),
        font: `500 ${fontSize}px/1 ${fontFamily}`,
      }}
      role="img"
      aria-label={nineStarNumeral(star)}
    >
      {nineStarNumeral(star)}
    </span>
  );
}
