/*
 * Computes the progress of a challenge anew at each render and sees to it that renders happen when
 * it may have changed. The hooks watch the readings, the settings and the clock, and their results
 * aren't used here.
 */
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { dayStamp } from '#calendar/day-keys.ts';
import { termChallengePhaseFor } from '#days/term-challenge.ts';
import {
  type TermChallengeProgress,
  termChallengeProgress,
} from '#days/term-challenge-progress.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { useValue } from '#ui/use-value.ts';

/** How far the user has come, followed through every seal and from day to day. */
export function useChallengeProgress(challenge: TermChallenge): TermChallengeProgress {
  const services = useServices();
  const { settings, platform } = services;
  // Called for its subscription alone; without it a new seal wouldn't show until something else
  // caused a render.
  useReadings();
  useValue(settings.settingsRevision);
  // Phase and day are joined into one string, which changes at the start and end of the term and
  // at the turn of the day, but not with each tick of the clock.
  useByClock((nowMs) =>
    [termChallengePhaseFor(challenge, nowMs), dayStamp(settings, nowMs, platform.zone)].join(),
  );
  return termChallengeProgress(services, challenge, platform.clock.now());
}
