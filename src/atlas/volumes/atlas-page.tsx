/*
 * Shows one of three volumes under a common header and remembers which one was open. The starting
 * place is put together from the arguments, the kept place and a default; from then on it changes
 * through the header, through the hexagram volume or through atlasWish, by which other code can
 * direct a page that is already open. A change of place is handed to keepAtlasPlace. The pair and
 * the request for details are held apart from it and are not kept.
 */
import { useEffect, useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { atlasWish } from '#services/atlas.ts';
import {
  type AtlasArgs,
  type AtlasVolume,
  atlasVolumes,
  volumeTitles,
} from '#services/atlas-args.ts';
import { useServices } from '#services/use-services.ts';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { SegmentedChoice } from '#ui/controls/segmented-choice.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { useDay } from '../use-day.ts';
import styles from './atlas-page.module.css';
import { type AtlasPlace, keepAtlasPlace, keptAtlasPlace, volumeWanted } from './atlas-place.ts';
import { HexagramVolume } from './hexagram-volume.tsx';
import { type NatalPlace, NatalVolume } from './natal-volume.tsx';
import { TermVolume } from './term-volume.tsx';

const screens = {
  hexagrams: 'atlasHexagramsVolume',
  terms: 'atlasTermsVolume',
  natal: 'atlasNatalVolume',
} as const;

/** The atlas in its three volumes; it opens where it was left. */
export function AtlasPage(args: AtlasArgs) {
  const services = useServices();
  const day = useDay();
  // What the caller asks for goes before what was kept, and the hexagram is settled separately
  // from the volume. It may stay undefined here.
  const [place, setPlace] = useState<AtlasPlace>(() => {
    const kept = keptAtlasPlace(services);
    return {
      volume: volumeWanted(args) ?? kept.volume ?? 'hexagrams',
      hexagram: args.hexagram ?? kept.hexagram,
    };
  });
  const [natalPlace, setNatalPlace] = useState<NatalPlace>({ pair: args.pair });
  const [wantsDetails, setWantsDetails] = useState(args.showsDetails ?? false);
  // The volume that fulfils the request calls onDone, which clears it, so it is not carried out
  // again. The memo gives the object a new identity just when the request changes, not at each
  // render.
  const detailsWish = useMemo(
    () => ({ isOpen: wantsDetails, onDone: () => setWantsDetails(false) }),
    [wantsDetails],
  );
  useEffect(() => keepAtlasPlace(services, place), [services, place]);

  // Subscribes once. That works with no dependencies because the listener uses state setters alone
  // and takes the earlier place from their argument, never from this render.
  useEffect(
    () =>
      atlasWish.listen(() => {
        const wish = atlasWish.value;
        if (!wish) return;
        setPlace((before) => ({
          volume: volumeWanted(wish) ?? before.volume,
          hexagram: wish.hexagram ?? before.hexagram,
        }));
        // Compared with undefined because 0 is a valid pair. A new object is set even for the pair
        // already held, so React still sees a change and the ring can be sent back to it.
        if (wish.pair !== undefined) setNatalPlace({ pair: wish.pair });
        // A wish that does not mention details withdraws an earlier request that is still open.
        setWantsDetails(wish.showsDetails ?? false);
      }),
    [],
  );

  // An undefined hexagram is replaced below at render, by that of the latest sign of the day or
  // else by 1. The substitute is not stored, so it can follow the day until the reader picks one.
  const { volume, hexagram } = place;
  const common = { day, wish: detailsWish, header: <Header {...{ volume, onVolume }} /> };
  return (
    <ScreenFrame screen={screens[volume]}>
      <TimedReveal>
        <SwitchingContent identity={volume} style={{ position: 'absolute', inset: 0 }}>
          {volume === 'hexagrams' && (
            <HexagramVolume
              {...common}
              hexagram={hexagram ?? day.latestSignOfDay?.reading.primary.number ?? 1}
              onHexagram={(next) => setPlace((before) => ({ ...before, hexagram: next }))}
            />
          )}
          {volume === 'terms' && <TermVolume {...common} />}
          {volume === 'natal' && (
            <NatalVolume {...common} place={natalPlace} onPlace={setNatalPlace} />
          )}
        </SwitchingContent>
      </TimedReveal>
    </ScreenFrame>
  );

  // Hoisted, which is why the header above can already refer to it. Changing the volume drops an
  // open request for details, which would otherwise pass to the volume that comes next.
  function onVolume(next: AtlasVolume): void {
    setPlace((before) => ({ ...before, volume: next }));
    setWantsDetails(false);
  }
}

interface HeaderProps {
  readonly volume: AtlasVolume;
  readonly onVolume: (volume: AtlasVolume) => void;
}

/**
 * Stateless: it shows the volume it is given and reports a choice upwards, so the selection moves
 * when the page's place does.
 */
function Header({ volume, onVolume }: HeaderProps) {
  const text = useText();
  const type = useType();
  return (
    <FadeSlideIn className={styles.header}>
      <BackButton />
      <h1 className={styles.title} style={type.plain(14.5, { em: 0.07 })}>
        {text('atlasTitle')}
      </h1>
      <SegmentedChoice
        label={text('atlasTitle')}
        items={atlasVolumes.map((value) => ({
          value,
          label: text(volumeTitles[value]),
          testId: `atlas-seg-${value}`,
        }))}
        selected={volume}
        onSelect={onVolume}
        size={13.5}
        hasDot
      />
    </FadeSlideIn>
  );
}
