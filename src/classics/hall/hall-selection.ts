import { useRef, useState } from 'react';
import { keptAtlasPlace } from '#atlas/volumes/atlas-place.ts';
import { yearPairOf } from '#calendar/sexagenary.ts';
import type { DayContext } from '#days/day-context.ts';
import type { AtlasVolume } from '#services/atlas-args.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { playSettleCue } from '#ui/sound/play-cues.ts';

/** What stands at the top of each ring. */
export type HallValues = Readonly<Record<AtlasVolume, number>>;

export interface HallSelection {
  readonly volume: AtlasVolume;
  /** What there is to read about: a value counts once its ring rests. */
  readonly values: HallValues;
  /** Where the page has the rings turn. */
  readonly goals: HallValues;
  /** Whether the ring in sight turns. */
  readonly isTurning: boolean;
  /** What came to the top without being looked for there. */
  readonly news: HallPlace | undefined;
  readonly choose: (volume: AtlasVolume) => void;
  readonly turnTo: (volume: AtlasVolume, value: number) => void;
  readonly noteTurn: (volume: AtlasVolume) => void;
  readonly noteRest: (volume: AtlasVolume, value: number) => void;
}

export interface HallPlace {
  readonly volume: AtlasVolume;
  readonly value: number;
}

type HallState = Pick<HallSelection, 'volume' | 'values' | 'goals' | 'news'> & {
  readonly turning: AtlasVolume | undefined;
  /** What day and birth had to say when it was last looked at. */
  readonly given: Partial<HallValues>;
};

const givenBy = ({ latestSignOfDay, currentTerm, chart }: DayContext): Partial<HallValues> => ({
  ...(latestSignOfDay && { hexagrams: latestSignOfDay.reading.primary.number }),
  terms: currentTerm.index,
  natal: chart?.yearPillar.index ?? yearPairOf(currentTerm.year).index,
});

function stateAtFirst(day: DayContext, services: Pick<AppServices, 'settings'>): HallState {
  const given = givenBy(day);
  const hexagrams = given.hexagrams ?? keptAtlasPlace(services).hexagram ?? 1;
  const values = { hexagrams, ...given } as HallValues;
  return { volume: 'terms', values, goals: values, news: undefined, turning: undefined, given };
}

/** A new sign or birth turns its ring; a new term only one that still stands at the last. */
function followDay(state: HallState, day: DayContext): HallState {
  const given = givenBy(day);
  const changes = Object.entries(given).filter(([name, value]) => {
    const volume = name as AtlasVolume;
    const isLeftAlone = volume !== 'terms' || state.values.terms === state.given.terms;
    return value !== state.given[volume] && isLeftAlone;
  });
  const changed = Object.fromEntries(changes);
  const values = { ...state.values, ...changed };
  return { ...state, given, values, goals: { ...state.goals, ...changed } };
}

export function useHallSelection(day: DayContext): HallSelection {
  const services = useServices();
  const [state, setState] = useState(() => stateAtFirst(day, services));
  const [shownDay, setShownDay] = useState(day);
  const sent = useRef<AtlasVolume>(undefined);
  if (day !== shownDay) {
    setShownDay(day);
    setState(followDay(state, day));
  }
  const { turning, given: _, ...shown } = state;
  return {
    ...shown,
    isTurning: turning === state.volume,
    choose: (volume) =>
      setState((before) => ({
        ...before,
        volume,
        news: { volume, value: before.values[volume] },
      })),
    turnTo(volume, value) {
      sent.current = volume;
      setState((before) => ({
        ...before,
        goals: { ...before.goals, [volume]: value },
        turning: volume,
      }));
    },
    noteTurn: (volume) => setState((before) => ({ ...before, turning: volume })),
    noteRest(volume, value) {
      const wasSent = sent.current === volume;
      if (wasSent) playSettleCue(services.sound);
      sent.current = undefined;
      setState((before) => ({
        ...before,
        values: { ...before.values, [volume]: value },
        goals: { ...before.goals, [volume]: value },
        turning: undefined,
        ...(wasSent && { news: { volume, value } }),
      }));
    },
  };
}
