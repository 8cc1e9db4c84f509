import { useState } from 'react';
import { useSettled } from '#atlas/volumes/use-settled.ts';
import type { DayContext } from '#reading/model/day-context.ts';
import type { AtlasVolume } from '#services/atlas-args.ts';

/** What stands at the top of each ring. */
export type HallValues = Readonly<Record<AtlasVolume, number>>;

export interface HallSelection {
  readonly volume: AtlasVolume;
  readonly values: HallValues;
  /** What there is to read about: it follows a ring once that rests. */
  readonly settled: number;
  readonly isTurning: boolean;
  readonly choose: (volume: AtlasVolume) => void;
  readonly turn: (volume: AtlasVolume, value: number) => void;
}

/** Of the day and of the user's birth: where rings stand that nobody has turned. */
const valuesOf = ({ latestSignOfDay, currentTerm, chart }: DayContext): HallValues => ({
  hexagrams: latestSignOfDay?.reading.primary.number ?? 1,
  terms: currentTerm.index,
  natal: chart?.yearPillar.index ?? (currentTerm.year - 1984 + 6000) % 60,
});

export function useHallSelection(day: DayContext): HallSelection {
  const given = valuesOf(day);
  const [known, setKnown] = useState(given);
  const [volume, setVolume] = useState<AtlasVolume>('terms');
  const [values, setValues] = useState(given);
  const changed = (Object.keys(given) as AtlasVolume[]).filter((key) => given[key] !== known[key]);
  if (changed.length > 0) {
    setKnown(given);
    setValues({ ...values, ...Object.fromEntries(changed.map((key) => [key, given[key]])) });
  }
  const identity = `${volume} ${values[volume]}`;
  const rest = useSettled(identity);
  // Another volume is there at once; only within one do values rush by.
  const settledValue = rest.startsWith(volume) ? Number(rest.split(' ')[1]) : values[volume];
  return {
    volume,
    values,
    settled: settledValue,
    isTurning: settledValue !== values[volume],
    choose: setVolume,
    turn: (of, value) => setValues((before) => ({ ...before, [of]: value })),
  };
}
