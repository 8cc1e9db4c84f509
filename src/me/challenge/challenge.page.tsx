import { useEffect, useState } from 'react';
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { ChallengeView } from './challenge-view.tsx';
import { challengeSeenCardFlagId, challengeSeenFlagId } from './seen-flags.ts';
import { useChallengeProgress } from './use-challenge-progress.ts';

/** A solar term, and how near the user is to its seal. */
export default function ChallengePage({ termYear, termIndex }: TermChallenge) {
  const challenge = { termYear, termIndex };
  const progress = useChallengeProgress(challenge);
  const readings = useReadings();
  const { touchpoints } = useServices();
  const [fresh] = useState(() => !readings.hasFlag(challengeSeenFlagId(challenge)));
  useEffect(() => logFeatureUse('term_challenge', 'view'), []);
  return (
    <ChallengeView
      progress={progress}
      fresh={fresh}
      onSealLands={() => {
        readings.setFlag(challengeSeenFlagId(challenge));
        readings.setFlag(challengeSeenCardFlagId(challenge));
        touchpoints?.reviews.scheduleAfterTermSeal();
      }}
    />
  );
}
