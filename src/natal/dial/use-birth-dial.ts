/*
 * Makes the dial's state and the clock that runs it once for a component, and returns that same
 * clock at every render. The birth and the options count only at that moment: another entry later
 * on leaves the dial as it is. Layout and look are passed on by effects whenever they change, and
 * the clock is resumed on mounting and paused on unmounting.
 */
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { useText } from '#l10n/use-text.tsx';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { useServices } from '#services/use-services.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { BirthDialState, firstDialYear } from './birth-dial-state.ts';
import { dialCues } from './dial-cues.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import { SceneClock } from './scene-clock.ts';

/**
 * Caps the last year of the dial, which is otherwise the present one: a device set to 2130 gets
 * 2100.
 */
const lastLunarYear = 2100;
const yearWithoutBirth = 1990;

interface BirthDialOptions {
  /** Without a birth it sleeps until it is touched. */
  readonly sleepsWhenEmpty?: boolean;
  /** Its stars stay away until they are let in. */
  readonly awaitsStars?: boolean;
}

/** A birth dial on screen, set to a birth if there is one. */
export function useBirthDial(
  layout: BirthDialLayout,
  entry: NatalEntry | undefined,
  { sleepsWhenEmpty = true, awaitsStars = false }: BirthDialOptions = {},
): SceneClock {
  const { platform, sound } = useServices();
  const text = useText();
  const skin = useSkin();
  const isStill = useReducedMotion();
  // Kept while its three sources stay the same, since a new object would make the clock wear it
  // again.
  const look = useMemo(
    () => ({ palette: skinScenePalette(skin), composer: new CaptionComposer(text), isStill }),
    [skin, text, isStill],
  );
  const [clock] = useState(() => {
    // One instant serves both the offset and the year, as around New Year the zone decides which
    // year it is.
    const nowMs = platform.clock.now();
    const { year } = readingAt(nowMs, platform.zone.offsetMinutesAt(nowMs));
    const lastYear = clamp(year, firstDialYear, lastLunarYear);
    const dial = new BirthDialState({ layout, lastYear, look, cues: dialCues(sound) });
    const { month, day, hour, minute } = entry ?? {};
    dial.setBirthMoment({ year: entry?.year ?? yearWithoutBirth, month, day, hour }, minute);
    if (!entry && sleepsWhenEmpty) dial.makeDormant();
    if (awaitsStars) dial.stars.sweepIn();
    return new SceneClock(dial);
  });
  useLayoutEffect(() => clock.layOut(layout), [clock, layout]);
  useLayoutEffect(() => clock.wear(look), [clock, look]);
  useEffect(() => {
    clock.resume();
    return () => clock.pause();
  }, [clock]);
  return clock;
}
