/*
 * Works out the progress of the active term challenges twice after an action is done, with and
 * without that action, and logs what the difference shows: a step, and a completion if the
 * challenge was not complete before.
 */
import { logUsage } from '#base/usage-log.ts';
import { activeTermChallengeProgress, totalSeals } from '#days/term-challenge-progress.ts';
import type { AppServices } from '#services/services.ts';

/** Notes each step towards the seal of a term, and what a seal gives rise to, wherever it was set. */
export function followChallenges(services: AppServices): () => void {
  const { readings, platform, touchpoints } = services;
  return readings.lastDoneAction.listen(() => {
    const done = readings.lastDoneAction.value;
    // An action from readings that are no longer the current ones counts for nothing here.
    if (!done || done.readings !== readings.current) return;
    touchpoints?.reviews.scheduleAfterSeal();
    const nowMs = platform.clock.now();
    const without = `${done.sign.id}:${done.actionKey}`;
    const before = activeTermChallengeProgress(services, nowMs, { without });
    const after = activeTermChallengeProgress(services, nowMs);
    // The two lists are matched by place, which is why both are asked for at the same `nowMs`.
    after.forEach((progress, place) => {
      if (totalSeals(progress) <= totalSeals(before[place]!)) return;
      logUsage('challenge_step', { step: 'checkin' });
      const wasCompleted = before[place]!.completedAtMs !== undefined;
      if (progress.completedAtMs !== undefined && !wasCompleted)
        logUsage('challenge_step', { step: 'complete' });
    });
  });
}
