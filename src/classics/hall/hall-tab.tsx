import { type ReactNode, useEffect, useRef } from 'react';
import { HexagramStudyBlock } from '#atlas/study/hexagram-study-block.tsx';
import { NatalStudyBlock } from '#atlas/study/natal-study-block.tsx';
import { TermStudyBlock } from '#atlas/study/term-study-block.tsx';
import { useDay } from '#atlas/use-day.ts';
import { SegmentedChoice } from '#atlas/volumes/segmented-choice.tsx';
import { useIsVolumeSplit } from '#atlas/volumes/volume-frame.tsx';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DayContext } from '#reading/model/day-context.ts';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import type { DeepLink } from '#services/deep-link.ts';
import { openRoute } from '#services/routes.ts';
import { useArrivingLink, useTabScroller } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { ContentSwitcher, type SwitchStyle } from '#ui/motion/content-switcher.tsx';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import { playSettleCue, playTickCue } from '#ui/sound/play-cues.ts';
import styles from './hall.module.css';
import { HallRing } from './hall-rings.tsx';
import { HallRows } from './hall-rows.tsx';
import { type HallSelection, useHallSelection } from './hall-selection.ts';
import { StatusRow } from './status-row.tsx';
import { VolumeStrip } from './volume-strip.tsx';

const volumes: Readonly<Record<AtlasVolume, { title: FixedMessageKey; screen: ScreenId }>> = {
  hexagrams: { title: 'allHexagramsTitle', screen: 'hallHexagramsVolume' },
  terms: { title: 'allSolarTermsTitle', screen: 'hallTermsVolume' },
  natal: { title: 'natalTitle', screen: 'hallNatalVolume' },
};

const volumeOfLink = (link: DeepLink): AtlasVolume | undefined => {
  if (link.kind === 'study') return link.ring;
  return { hexagram: 'hexagrams', solarTerm: 'terms' }[link.kind as string] as AtlasVolume;
};

interface HallProps {
  readonly selection: HallSelection;
  readonly day: DayContext;
}

/** Three rings to leaf through, what stands at the top of each, and ways on from there. */
export function HallTab() {
  const day = useDay();
  const selection = useHallSelection(day);
  const isSplit = useIsVolumeSplit();
  useArrivingLink((link) => {
    const wanted = volumeOfLink(link);
    if (wanted) selection.choose(wanted);
  });
  return (
    <ScreenFrame screen={volumes[selection.volume].screen}>
      <TimedReveal>
        {isSplit ? <SplitHall {...{ selection, day }} /> : <ScrolledHall {...{ selection, day }} />}
      </TimedReveal>
    </ScreenFrame>
  );
}

const widestRing = 520;

function ScrolledHall({ selection, day }: HallProps) {
  const { size } = useWindowData();
  const side = Math.min((size.width * 193) / 201, size.height * 0.62, widestRing);
  return (
    <Scroller volume={selection.volume} className={styles.scroller}>
      <Header {...{ selection, day }} />
      <Rings {...{ selection, day, side }} />
      <Study {...{ selection, day }} />
      <HallRows isCard={false} />
    </Scroller>
  );
}

function SplitHall({ selection, day }: HallProps) {
  return (
    <div className={styles.whole}>
      <AdaptiveSplit
        kind="object"
        first={<RingPane {...{ selection, day }} />}
        second={
          <Scroller volume={selection.volume} className={styles.pane}>
            <Study {...{ selection, day }} />
            <HallRows isCard />
          </Scroller>
        }
      />
    </div>
  );
}

function RingPane({ selection, day }: HallProps) {
  const [ref, size] = useSize<HTMLDivElement>();
  const side = size && Math.max(0, Math.min(size.width - 32, size.height - 16));
  return (
    <div className={styles.ringPane}>
      <Header {...{ selection, day }} />
      <div ref={ref} className={styles.ringPlace}>
        {side !== undefined && <Rings {...{ selection, day, side }} />}
      </div>
    </div>
  );
}

interface ScrollerProps {
  readonly volume: AtlasVolume;
  readonly className: string | undefined;
  readonly children: ReactNode;
}

/** Another volume begins at the top. */
function Scroller({ volume, className, children }: ScrollerProps) {
  const element = useRef<HTMLDivElement | null>(null);
  const addScroller = useTabScroller();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the volume asks for it
  useEffect(() => {
    element.current!.scrollTop = 0;
  }, [volume]);
  return (
    <div
      ref={(scroller) => {
        element.current = scroller;
        addScroller(scroller);
      }}
      className={className}
      data-testid="hall-scroll"
    >
      {children}
    </div>
  );
}

function Header({ selection, day }: HallProps) {
  const { volume, choose } = selection;
  const { sound } = useServices();
  const text = useText();
  const type = useType();
  return (
    <header className={styles.header}>
      <h1 className={styles.title}>{text('libraryTitle')}</h1>
      <SegmentedChoice
        label={text('libraryTitle')}
        items={atlasVolumes.map((value) => ({
          value,
          label: text(volumes[value].title),
          testId: `hall-tab-${value}`,
        }))}
        selected={volume}
        onSelect={(next) => {
          if (next === volume) return;
          playTickCue(sound, { intensity: 0.2 });
          choose(next);
        }}
        size={15}
        hasDot
      />
      {volume === 'natal' && !day.chart && (
        <Pressable
          className={styles.invite}
          style={type.plain(15)}
          testId="hall-natal-invite"
          onTap={() => void openRoute('natalEdit', {})}
        >
          {text('natalEnterDetails')}
        </Pressable>
      )}
    </header>
  );
}

function Rings({ selection, day, side }: HallProps & { readonly side: number }) {
  const { volume, values, choose, turn } = selection;
  return (
    <VolumeStrip volume={volume} side={side} onVolume={choose}>
      {(name) => (
        <HallRing
          volume={name}
          value={values[name]}
          day={day}
          side={side}
          onTurn={(value) => turn(name, value)}
        />
      )}
    </VolumeStrip>
  );
}

/** What can be said of the place at the top, as soon as the ring rests. */
function Study({ selection, day }: HallProps) {
  const { volume, settled, isTurning, turn } = selection;
  const { sound } = useServices();
  const identity = `${volume} ${settled}`;
  const change = useStudyChange(volume, identity);
  const turnTo = (value: number) => {
    playSettleCue(sound);
    turn(volume, value);
  };
  return (
    <>
      <StatusRow selection={selection} day={day} />
      <div className={styles.study} data-turning={isTurning || undefined}>
        <ContentSwitcher identity={identity} {...change}>
          {volume === 'hexagrams' && (
            <HexagramStudyBlock number={settled} day={day} onRelation={turnTo} />
          )}
          {volume === 'terms' && <TermStudyBlock term={settled} day={day} />}
          {volume === 'natal' && <NatalStudyBlock pair={settled} day={day} onPair={turnTo} />}
        </ContentSwitcher>
      </div>
    </>
  );
}

/** Another volume comes from its side; within one, the old text gives way to the new. */
function useStudyChange(volume: AtlasVolume, identity: string) {
  const isMirrored = useIsRightToLeft();
  const place = atlasVolumes.indexOf(volume);
  const last = useRef({ place, identity, isAhead: true, switchStyle: 'settle' as SwitchStyle });
  const { current: before } = last;
  if (before.identity !== identity)
    last.current = {
      place,
      identity,
      isAhead: place >= before.place,
      switchStyle: place === before.place ? 'settle' : 'volume',
    };
  const { switchStyle, isAhead } = last.current;
  return { switchStyle, direction: isAhead === isMirrored ? -1 : 1 } as const;
}
