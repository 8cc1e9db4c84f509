/*
 * Renders one style's entry in the gallery: its title, its caption and a strip of tappable
 * pictures. The entry watches whether it is near the view, and the strip is mounted only once that
 * has happened. The strip then asks `presetVariantsFor` for the samples of the preset and puts the
 * live picture before them. A tap hands the preset, the shown moment and the tile's preset id, if
 * it has one, to the gallery.
 */
import { useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import type { WallpaperPreset } from '#services/wallpaper-args.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import fadingStyles from '#ui/layout/fading-edges.module.css';
import { useFadingEdges } from '#ui/layout/fading-edges.ts';
import { useNearView } from '#ui/layout/use-near-view.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import styles from './gallery.module.css';
import type { Gallery } from './gallery.ts';
import { presetVariantsFor } from './preset-variants.ts';
import { LiveBadge, Thumbnail } from './thumbnail.tsx';
import { liveName, sampleName } from './tile-names.ts';

interface PresetEntryProps {
  readonly preset: WallpaperPreset;
  readonly gallery: Gallery;
}

const tileWidth = 72;

/** A style with its present picture and its samples. */
export function PresetEntry({ preset, gallery }: PresetEntryProps) {
  const { style } = preset;
  const text = useText();
  const type = useType();
  const [entry, isNear] = useNearView(false);
  // What was once there keeps its place and the focus.
  const [isBuilt, setBuilt] = useState(false);
  // Setting state while rendering makes React render again at once, before the children. The check
  // of `isBuilt` ends that loop after one turn. Nothing sets it back, so scrolling away doesn't
  // unmount the tiles.
  if (isNear && !isBuilt) setBuilt(true);
  const { title, caption } = wallpaperStyleTraits[style];
  return (
    <section ref={entry} className={styles.entry}>
      <h2 className={styles.name} style={type.display(17, { height: 1.3, em: 0.08 })}>
        <FittedText lines={2} wholeWords>
          {text(title)}
        </FittedText>
      </h2>
      <p className={styles.caption} style={type.plain(12, { height: 1.5 })}>
        {text(caption)}
      </p>
      <div className={styles.strip}>{isBuilt && <Tiles preset={preset} gallery={gallery} />}</div>
    </section>
  );
}

function Tiles({ preset, gallery }: PresetEntryProps) {
  const { style } = preset;
  // While a place is lacking, the swatches in the tiles are told to stand still, as no picture is
  // on its way.
  const { queue, moment, lacksPlace } = gallery;
  const text = useText();
  const row = useFadingEdges<HTMLDivElement>();
  // The same request objects are kept until the preset, the moment or the language function
  // changes.
  const samples = useMemo(() => presetVariantsFor(preset, moment, text), [preset, moment, text]);
  const title = text(wallpaperStyleTraits[style].title);
  // The place is the key, the end of the test id and the mark of the live tile at once. Place 0 is
  // the present, so the sample at index 2 sits at place 3. A tile without a request can still be
  // tapped and then opens without a preset id.
  const tile = (request: WallpaperRenderRequest | undefined, place: number, name: string) => (
    <Pressable
      key={place}
      {...keyStop(place === 0)}
      className={styles.tile}
      radius={10}
      aria-label={name}
      testId={`wallpaper-thumb-${style.toUpperCase()}-${place}`}
      onTap={() => gallery.open({ preset, presetId: request?.presetId, moment })}
    >
      <Thumbnail queue={queue} request={request} width={tileWidth} isWaiting={!lacksPlace} />
      {place === 0 && <LiveBadge style={style} size={10} />}
    </Pressable>
  );
  // The live tile counts as a column too: four samples make five.
  return (
    <div ref={row} className={classNames(styles.scroller, fadingStyles.fading)}>
      <KeyWalk label={title} columns={samples.length + 1} className={styles.tiles}>
        {tile(gallery.liveRequest(style), 0, liveName(text, style))}
        {samples.map((request, place) => tile(request, place + 1, sampleName(text, request)))}
      </KeyWalk>
    </div>
  );
}
