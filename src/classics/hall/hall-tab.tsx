/*
 * Puts the library tab together from one selection, one slide and the day, which the parts below
 * receive as the same three props. Tabs, swipes and arriving links all end in the selection's
 * `choose`; the new volume then comes back down as a prop, and the strip, the texts and the
 * scroller follow it. The layout is either one scrolling column or a split of ring and text, but
 * both use the same `Header`, `Rings` and `Text`. Scrolling and swiping meet in the slide's
 * `halts`, which tells the rings to stop turning.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useDay } from '#atlas/use-day.ts';
import { FigureSplit } from '#atlas/volumes/figure-split.tsx';
import { useIsVolumeSplit } from '#atlas/volumes/volume-frame.tsx';
import type { DayContext } from '#days/day-context.ts';
import { useText } from '#l10n/use-text.tsx';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import type { DeepLink } from '#services/deep-link.ts';
import { useArrivingLink, useTabScroller } from '#services/tab-page.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { useIsTabletopPosture } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { scrollToTop } from '#ui/motion/scroll-to-top.ts';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import styles from './hall.module.css';
import { HallRing } from './hall-rings.tsx';
import { HallRows } from './hall-rows.tsx';
import { type HallSelection, useHallSelection } from './hall-selection.ts';
import { HallStudy } from './hall-study.tsx';
import { NatalInvite } from './natal-invite.tsx';
import { spokenPlace } from './spoken-place.ts';
import { StatusRow } from './status-row.tsx';
import { useVolumeSlide, type VolumeSlide } from './volume-slide.ts';
import { VolumeStrip } from './volume-strip.tsx';
import { HallVolumeTabs } from './volume-tabs.tsx';

const screens: Readonly<Record<AtlasVolume, ScreenId>> = {
  hexagrams: 'hallHexagramsVolume',
  terms: 'hallTermsVolume',
  natal: 'hallNatalVolume',
};

/**
 * A study link names its ring itself, while a hexagram or term link is translated by its kind. For
 * other kinds the lookup gives undefined in spite of the cast, and `HallTab` leaves the selection
 * as it is.
 */
const volumeOfLink = (link: DeepLink): AtlasVolume | undefined => {
  if (link.kind === 'study') return link.ring;
  return { hexagram: 'hexagrams', solarTerm: 'terms' }[link.kind as string] as AtlasVolume;
};

interface HallProps {
  readonly selection: HallSelection;
  readonly slide: VolumeSlide;
  readonly day: DayContext;
}

/** Three rings to leaf through, what stands at the top of each, and ways on from there. */
export function HallTab() {
  const day = useDay();
  const text = useText();
  const selection = useHallSelection(day);
  // `news` stays undefined until a volume is chosen or a ring comes to rest after `turnTo`, so
  // nothing is announced on opening, nor after a ring was turned by hand.
  const { volume, choose, news } = selection;
  // A swipe reports its volume through the same `choose` as a tap on a tab. The slide moves for
  // good only when the new volume comes back in here.
  const slide = useVolumeSlide(volume, choose);
  const isSplit = useIsVolumeSplit();
  useArrivingLink((link) => {
    const wanted = volumeOfLink(link);
    if (!wanted) return;
    // The jump has to come before `choose`: the slide's effect then finds the page already at the
    // new index and returns, so a link opens its volume without the rings sliding past.
    slide.page.jumpTo(atlasVolumes.indexOf(wanted));
    choose(wanted);
  });
  const hall = { selection, slide, day };
  return (
    <ScreenFrame screen={screens[volume]}>
      <div ref={slide.surface} className={styles.hall}>
        <h1 className={readerStyles.forReaders}>{text('libraryTitle')}</h1>
        <SpokenStatus>{news && spokenPlace(text, news)}</SpokenStatus>
        <TimedReveal>{isSplit ? <SplitHall {...hall} /> : <ScrolledHall {...hall} />}</TimedReveal>
      </div>
    </ScreenFrame>
  );
}

const widestRing = 520;

function ScrolledHall(hall: HallProps) {
  const { size } = useWindowData();
  // The smallest of three limits wins. A window of 402 by 874 gives 386, 541.9 and 520, so the
  // width decides and the side is 386; one of 1000 by 800 gives 960.2, 496 and 520, so the height
  // decides.
  const side = Math.min((size.width * 193) / 201, size.height * 0.62, widestRing);
  return (
    <Scroller {...hall} className={styles.scroller}>
      <Header {...hall} />
      <Rings {...hall} side={side} />
      <Text {...hall} />
    </Scroller>
  );
}

/** Ring and text beside each other, or on either side of a fold that lies across. */
function SplitHall(hall: HallProps) {
  // In tabletop posture the header moves from the frame into the scrolling pane, above the text.
  // `FigureSplit` then gets false for its header, so it is not drawn twice.
  const isTabletop = useIsTabletopPosture();
  const header = <Header {...hall} />;
  return (
    <FigureSplit header={!isTabletop && header} figure={(side) => <Rings {...hall} side={side} />}>
      <Scroller {...hall} className={classNames(styles.pane, isTabletop && styles.whole)}>
        {isTabletop && header}
        <Text {...hall} isCard />
      </Scroller>
    </FigureSplit>
  );
}

/**
 * Both layouts share this scroller and differ in the class they pass, which may be undefined
 * because class names from a CSS module are typed that way.
 */
interface ScrollerProps extends Pick<HallProps, 'selection' | 'slide'> {
  readonly className: string | undefined;
  readonly children: ReactNode;
}

/** Within this time another scroll event belongs to the same movement. */
const scrollPauseMs = 150;

/** Another volume begins at the top; and where a page scrolls, no ring goes on turning. */
function Scroller({ selection: { volume }, slide: { halts }, className, children }: ScrollerProps) {
  const element = useRef<HTMLDivElement | null>(null);
  const addScroller = useTabScroller();
  // Remembers the volume last scrolled for. It starts at the current one, so mounting does not
  // scroll, and neither does mounting again when the layout changes between split and column.
  const lastVolume = useRef(volume);
  useEffect(() => {
    if (lastVolume.current === volume) return;
    lastVolume.current = volume;
    void scrollToTop(element.current!, { glide: true });
  }, [volume]);
  // Minus infinity makes the gap before the first scroll event infinite, so that event already
  // counts as a new movement.
  const lastScrollMs = useRef(Number.NEGATIVE_INFINITY);
  return (
    <div
      ref={(scroller) => {
        // The element serves both the scroll to the top and the tab's own scroller. As this
        // callback is a new function on each render, React calls it with null and then with the
        // element again, so both must put up with null.
        element.current = scroller;
        addScroller(scroller);
      }}
      className={className}
      data-testid="hall-scroll"
      onScroll={({ timeStamp }) => {
        // The gap is measured from the previous event, not from the last notice. Events at 1000,
        // 1016 and 1032 ms stop the rings once, at 1000; one at 1300 comes 268 ms after its
        // forerunner and stops them again.
        if (timeStamp - lastScrollMs.current > scrollPauseMs) halts.notify();
        lastScrollMs.current = timeStamp;
      }}
    >
      {children}
    </div>
  );
}

/**
 * The invitation depends on the day's chart, so it goes by itself as soon as a birth has given
 * one.
 */
function Header({ selection: { volume, choose }, day }: HallProps) {
  return (
    <header className={styles.header}>
      <HallVolumeTabs volume={volume} onVolume={choose} />
      {volume === 'natal' && !day.chart && <NatalInvite />}
    </header>
  );
}

/**
 * The strip calls the function with the name of the ring to build, which need not be the volume in
 * sight. Rings out of sight therefore get the whole selection and pick out their own values by
 * that name.
 */
function Rings({ selection, slide, day, side }: HallProps & { readonly side: number }) {
  return (
    <VolumeStrip slide={slide} volume={selection.volume} side={side}>
      {(name) => <HallRing volume={name} {...{ selection, day, side }} halts={slide.halts} />}
    </VolumeStrip>
  );
}

function Text({ selection, day, isCard = false }: HallProps & { readonly isCard?: boolean }) {
  return (
    <>
      <FadeSlideIn>
        <StatusRow selection={selection} day={day} />
      </FadeSlideIn>
      <HallStudy selection={selection} day={day} />
      <HallRows isCard={isCard} />
    </>
  );
}
