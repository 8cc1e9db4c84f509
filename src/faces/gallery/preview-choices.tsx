/*
 * Draws the three kinds of choices below a preview: small pictures, skins and styles. Each builds
 * its options from the traits of a style or from a list it is given, and leaves the selecting to
 * `ChoiceRow`. None of them keeps a selection: the caller passes the chosen value in and has to
 * pass a new one after `onChoose`, or the mark stays where it was.
 */
import type { CSSProperties } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { cssColor } from '#ui/color/color.ts';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { useType } from '#ui/controls/use-type.ts';
import fadingStyles from '#ui/layout/fading-edges.module.css';
import { useFadingEdges } from '#ui/layout/fading-edges.ts';
import { skinNames } from '#ui/skin/skin-names.ts';
import { type SkinType, skinNamed } from '#ui/skin/skins.ts';
import type { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import {
  skinForStyle,
  type WallpaperStyle,
  wallpaperStyleTraits,
} from '../wallpaper/wallpaper-style.ts';
import styles from './preview.module.css';
import { LiveBadge, Thumbnail } from './thumbnail.tsx';
import { liveName, sampleName } from './tile-names.ts';

interface VariantStripProps {
  readonly style: WallpaperStyle;
  readonly queue: WallpaperRenderQueue;
  /** The present picture first; nothing in its place while it lacks something. */
  readonly requests: readonly (WallpaperRenderRequest | undefined)[];
  /**
   * An index into `requests`, so 0 is the present picture and 1 the first sample.
   */
  readonly chosen: number;
  readonly onChoose: (place: number) => void;
  /**
   * Whether a tile without a request may still get one; otherwise its swatch stands still.
   */
  readonly isWaiting: boolean;
}

/**
 * In CSS pixels; on a screen of ratio 2 the picture is rendered 100 pixels wide.
 */
const tileWidth = 50;

/**
 * The value of a choice is its index, which therefore has to mean the same in `chosen`, in
 * `onChoose` and in the order of the requests. A missing request takes the live name whatever its
 * place, since a sample's name is read from the request itself.
 */
export function VariantStrip(props: VariantStripProps) {
  const { style, queue, requests, chosen, onChoose, isWaiting } = props;
  const text = useText();
  const row = useFadingEdges<HTMLDivElement>();
  const title = text(wallpaperStyleTraits[style].title);
  return (
    <div ref={row} className={classNames(styles.strip, fadingStyles.fading)}>
      <ChoiceRow
        label={title}
        className={styles.tiles}
        choiceClass={styles.tile}
        radius={10}
        chosen={chosen}
        onChoose={onChoose}
        choices={requests.map((request, place) => ({
          value: place,
          testId: `wallpaper-strip-${place}`,
          spokenLabel: place === 0 || !request ? liveName(text, style) : sampleName(text, request),
          label: (
            <span className={styles.tilePicture}>
              <Thumbnail queue={queue} request={request} width={tileWidth} isWaiting={isWaiting} />
              {place === 0 && <LiveBadge style={style} size={9} />}
            </span>
          ),
        }))}
      />
    </div>
  );
}

interface SkinRowProps {
  readonly style: WallpaperStyle;
  /**
   * May be a skin that the style doesn't come in; the row marks what `skinForStyle` makes of it.
   */
  readonly chosen: SkinType;
  readonly onChoose: (skin: SkinType) => void;
}

/**
 * The dots come from the skins of the style, while the mark goes through `skinForStyle`. The
 * chosen skin itself isn't changed here, only a tap reports another.
 */
export function SkinRow({ style, chosen, onChoose }: SkinRowProps) {
  const text = useText();
  return (
    <ChoiceRow
      label={text('finishTitle')}
      className={styles.skins}
      choiceClass={styles.skin}
      radius={16}
      chosen={skinForStyle(style, chosen)}
      onChoose={onChoose}
      choices={wallpaperStyleTraits[style].skins.map((skin) => ({
        value: skin,
        testId: `wallpaper-skin-${skin}`,
        spokenLabel: text(skinNames[skin]),
        label: <SkinDot skin={skin} />,
      }))}
    />
  );
}

/** A skin as a dot of two colours. */
function SkinDot({ skin }: { readonly skin: SkinType }) {
  const { paper, accent } = skinNamed(skin);
  // The stylesheet takes both colours from custom properties. The cast is needed because
  // `CSSProperties` doesn't know their names.
  const colors = { '--ground': cssColor(paper), '--mark': cssColor(accent) } as CSSProperties;
  // The dot holds no words, so the row gives each choice a spoken label of its own.
  return <span className={styles.dot} style={colors} />;
}

interface StyleChipsProps<Style> {
  readonly label: string;
  readonly offered: readonly Style[];
  readonly chosen: Style;
  readonly onChoose: (style: Style) => void;
}

/**
 * Generic so that a caller who offers only some styles gets just those back in `onChoose`, without
 * a cast. The visible title is text already, so no spoken label is set.
 */
export function StyleChips<Style extends WallpaperStyle>(props: StyleChipsProps<Style>) {
  const { label, offered, chosen, onChoose } = props;
  const text = useText();
  const type = useType();
  return (
    <ChoiceRow
      label={label}
      className={styles.chips}
      choiceClass={styles.chip}
      choiceStyle={type.plain(12.5, { height: 1.3, em: 0.06 })}
      radius={15}
      chosen={chosen}
      onChoose={onChoose}
      choices={offered.map((style) => ({
        value: style,
        testId: `wallpaper-style-${style.toUpperCase()}`,
        label: text(wallpaperStyleTraits[style].title),
      }))}
    />
  );
}
