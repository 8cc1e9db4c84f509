/*
 * Connects the challenge view to live progress, seen flags, usage logging and the invitation to
 * turn on notices. Progress is followed while the page is open, but whether the seal is fresh is
 * settled at the first render. When the seal comes down, the flags are set and a review prompt is
 * scheduled. The invitation waits on a timer and is held back if the challenge is no longer open
 * by then.
 */
import { useEffect, useRef, useState } from 'react';
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import { useNotifyInvite } from '#services/notify-invite.tsx';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { ChallengeView } from './challenge-view.tsx';
import { challengeSeenCardFlagId, challengeSeenFlagId } from './seen-flags.ts';
import { useChallengeProgress } from './use-challenge-progress.ts';

const inviteAfterMs = 1900;

/** A solar term, and how near the user is to its seal. */
export default function ChallengePage({ termYear, termIndex }: TermChallenge) {
  const challenge = { termYear, termIndex };
  const progress = useChallengeProgress(challenge);
  const readings = useReadings();
  const { touchpoints } = useServices();
  // Kept in state because the landing sets this very flag: read anew at each render, fresh would
  // turn false while the seal is still coming down.
  const [fresh] = useState(() => !readings.hasFlag(challengeSeenFlagId(challenge)));
  useEffect(() => logFeatureUse('term_challenge', 'view'), []);
  const { invite, showNotifyInvite } = useNotifyInvite('challenge');
  const isOpen = useRef(false);
  // Renewed at each render, so the timer reads the latest progress without being started again. A
  // term that is still to come counts as open too.
  isOpen.current = progress.completedAtMs === undefined && progress.phase !== 'over';
  useEffect(() => {
    const timer = setTimeout(() => isOpen.current && showNotifyInvite(), inviteAfterMs);
    // Leaving the page before the 1.9 seconds are up cancels the invitation.
    return () => clearTimeout(timer);
  }, [showNotifyInvite]);
  return (
    <>
      <ChallengeView
        progress={progress}
        fresh={fresh}
        onSealLands={() => {
          // Both flags are set, so the card doesn't repeat a stamp already seen here. The card
          // sets just its own, so a stamp seen there can still come down on this page.
          readings.setFlag(challengeSeenFlagId(challenge));
          readings.setFlag(challengeSeenCardFlagId(challenge));
          touchpoints?.reviews.scheduleAfterTermSeal();
        }}
      />
      {invite}
    </>
  );
}
