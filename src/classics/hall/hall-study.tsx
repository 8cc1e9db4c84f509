import { useEffect, useRef } from 'react';
import { HexagramStudyBlock } from '#atlas/study/hexagram-study-block.tsx';
import { NatalStudyBlock } from '#atlas/study/natal-study-block.tsx';
import { TermStudyBlock } from '#atlas/study/term-study-block.tsx';
import type { DayContext } from '#days/day-context.ts';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { ContentSwitcher, type SwitchStyle } from '#ui/motion/content-switcher.tsx';
import styles from './hall.module.css';
import type { HallSelection } from './hall-selection.ts';

interface HallStudyProps {
  readonly selection: HallSelection;
  readonly day: DayContext;
}

/** What can be said of the place at the top, as soon as the ring rests. */
export function HallStudy({ selection, day }: HallStudyProps) {
  const { volume, values, isTurning, turnTo } = selection;
  const value = values[volume];
  const birth = volume === 'natal' ? day.chart?.yearPillar.index : undefined;
  const identity = `${volume} ${value} ${birth}`;
  const { isFirstShow, ...change } = useStudyChange(volume, identity);
  const study = { day, isFirstShow };
  const element = useRef<HTMLDivElement>(null);
  // Who has followed a link there by key goes on from the top of what it led to.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the old text goes, and its links with it
  useEffect(() => {
    const { activeElement } = document;
    if (element.current!.contains(activeElement)) element.current!.focus({ preventScroll: true });
  }, [identity]);
  return (
    <div
      ref={element}
      className={styles.study}
      data-turning={isTurning || undefined}
      tabIndex={-1}
      data-testid="hall-study"
    >
      <ContentSwitcher identity={identity} {...change}>
        {volume === 'hexagrams' && (
          <HexagramStudyBlock {...study} number={value} onRelation={(to) => turnTo(volume, to)} />
        )}
        {volume === 'terms' && <TermStudyBlock {...study} term={value} />}
        {volume === 'natal' && (
          <NatalStudyBlock {...study} pair={value} onPair={(to) => turnTo(volume, to)} />
        )}
      </ContentSwitcher>
    </div>
  );
}

interface StudyChange {
  readonly volume: AtlasVolume;
  readonly identity: string;
  readonly switchStyle: SwitchStyle;
  readonly isAhead: boolean;
  readonly isFirstShow: boolean;
}

/**
 * Another volume comes from its side, the first time in parts that rise one after the other; within
 * one the old text gives way to the new.
 */
function useStudyChange(volume: AtlasVolume, identity: string) {
  const isMirrored = useIsRightToLeft();
  const last = useRef<StudyChange>(undefined);
  const seen = useRef(new Set<AtlasVolume>());
  const before = last.current;
  if (before?.identity !== identity) {
    const isSameVolume = !before || before.volume === volume;
    last.current = {
      volume,
      identity,
      switchStyle: isSameVolume ? 'settle' : 'volume',
      isAhead: !before || atlasVolumes.indexOf(volume) >= atlasVolumes.indexOf(before.volume),
      isFirstShow: !seen.current.has(volume),
    };
    seen.current.add(volume);
  }
  const { switchStyle, isAhead, isFirstShow } = last.current!;
  return {
    switchStyle,
    direction: isAhead === isMirrored ? -1 : 1,
    keepIncomingStill: isFirstShow,
    isFirstShow,
  } as const;
}
