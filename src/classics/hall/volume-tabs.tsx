/*
 * Draws the atlas volumes as one row of tabs, with a dot placed by the anchor from `useTabRow`.
 * The selection is not kept here: a tap goes out through `onVolume`, and only the `volume` that
 * comes back marks another tab and gives `useTabRow` its new index. Apart from that, a layout
 * effect measures the row against its box and scales it down to fit.
 */
import { Fragment, useLayoutEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { type AtlasVolume, atlasVolumes, volumeTitles } from '#services/atlas-args.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useTabRow } from '#ui/controls/use-tab-row.ts';
import { useType } from '#ui/controls/use-type.ts';
import { playTickCue } from '#ui/sound/play-cues.ts';
import styles from './hall.module.css';

interface HallVolumeTabsProps {
  readonly volume: AtlasVolume;
  readonly onVolume: (volume: AtlasVolume) => void;
}

/** The names of the volumes, a dot gliding to the one in sight. */
export function HallVolumeTabs({ volume, onVolume }: HallVolumeTabsProps) {
  const { sound } = useServices();
  const text = useText();
  const type = useType();
  const { row, anchor, onKeyDown } = useTabRow(atlasVolumes.indexOf(volume), atlasVolumes.length);
  const box = useRef<HTMLDivElement>(null);

  // Long names and large letters: the row gets smaller as a whole.
  useLayoutEffect(() => {
    const fit = () => {
      // `offsetWidth` is the layout width, which a scale leaves alone, so setting the scale
      // neither changes the next measurement nor sets off the observer again. A box of 300 and a
      // row of 400 give 0.75; a box of 500 gives 1.25, held at 1 so that the row never grows.
      const share = box.current!.clientWidth / row.current!.offsetWidth;
      row.current!.style.scale = `${Math.min(1, share)}`;
    };
    // Observing an element brings a first report by itself, so `fit` needs no call of its own
    // here.
    const observer = new ResizeObserver(fit);
    observer.observe(box.current!);
    observer.observe(row.current!);
    return () => observer.disconnect();
  }, [row]);

  return (
    <div ref={box} className={styles.tabsBox}>
      <div
        ref={row}
        className={styles.tabs}
        role="tablist"
        aria-label={text('libraryTitle')}
        style={type.display(15, { height: 1.3, em: 1.6 / 15 })}
        onKeyDown={onKeyDown}
      >
        {atlasVolumes.map((name, place) => (
          <Fragment key={name}>
            {place > 0 && <span aria-hidden>·</span>}
            <Pressable
              className={styles.tab}
              press={false}
              role="tab"
              aria-selected={name === volume}
              tabIndex={name === volume ? 0 : -1}
              testId={`hall-tab-${name}`}
              onTap={() => {
                // The tab already in sight stays silent and reports nothing.
                if (name === volume) return;
                playTickCue(sound, { intensity: 0.2 });
                onVolume(name);
              }}
            >
              {text(volumeTitles[name])}
            </Pressable>
          </Fragment>
        ))}
        {anchor && (
          <span
            className={styles.dot}
            style={{ translate: `${anchor.left + anchor.width / 2 - 2}px 0` }}
            data-testid="hall-menu-dot"
          />
        )}
      </div>
    </div>
  );
}
