import { approach, fade } from './dial-motion.ts';

/** How far everything has come that fades, from 0 to 1. */
export interface DialLevels {
  readonly daylight: number;
  readonly date: number;
  readonly dateSlowly: number;
  readonly press: number;
  readonly pinPress: number;
  readonly hourLabels: number;
  readonly beam: number;
  readonly beamStrength: number;
  /** By double-hour. */
  readonly branchGlows: readonly number[];
}

export const noLevels: DialLevels = {
  daylight: 0,
  date: 0,
  dateSlowly: 0,
  press: 0,
  pinPress: 0,
  hourLabels: 0,
  beam: 0,
  beamStrength: 0,
  branchGlows: Array.from({ length: 12 }, () => 0),
};

/** What the levels go by. */
interface LevelGoals {
  readonly hasDate: boolean;
  readonly hasSun: boolean;
  readonly isPressing: boolean;
  readonly isOnPin: boolean;
  /** A finger turns the hour. */
  readonly isInSky: boolean;
  /** The double-hour that is lit. */
  readonly branch: number | undefined;
  readonly hasHour: boolean;
  /** For who wants less motion: all of them are there at once. */
  readonly isStill: boolean;
}

/** Each level goes towards what is asked for; the names of the hours light up under the finger. */
export function steppedLevels(before: DialLevels, goals: LevelGoals, seconds: number): DialLevels {
  const { hasDate, isStill, branch } = goals;
  const goesTo = (level: number, isOn: boolean, riseSeconds: number, fallSeconds = riseSeconds) => {
    const target = isOn ? 1 : 0;
    if (isStill) return target;
    return approach(level, target, seconds, target > level ? riseSeconds : fallSeconds);
  };
  const fadesTo = (level: number, isOn: boolean, timeConstant: number) =>
    isStill ? Number(isOn) : fade(level, Number(isOn), seconds, timeConstant);
  const hasBeam = goals.isInSky && goals.hasSun;
  const beamStrength = hasBeam ? 1 : goesTo(before.beamStrength, false, 0.24);
  return {
    daylight: fadesTo(before.daylight, hasDate && goals.hasSun, 0.16),
    date: goesTo(before.date, hasDate, 0.12),
    dateSlowly: goesTo(before.dateSlowly, hasDate, 0.24),
    press: fadesTo(before.press, goals.isPressing, 0.08),
    pinPress: fadesTo(before.pinPress, goals.isOnPin, 0.04),
    hourLabels: goesTo(before.hourLabels, goals.isInSky && hasDate, 0.16, 0.4),
    branchGlows: before.branchGlows.map((level, place) =>
      goesTo(level, place === branch, 0.16, goals.hasHour ? 0.12 : 0.24),
    ),
    beam: hasBeam ? goesTo(before.beam, true, 0.18) : beamStrength === 0 ? 0 : before.beam,
    beamStrength,
  };
}

export function isFading({ branchGlows, beam, beamStrength, ...levels }: DialLevels): boolean {
  const between = (level: number) => level > 0 && level < 1;
  return beamStrength > 0 || [...Object.values(levels), ...branchGlows].some(between);
}
