import { useEffect, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import type { TermChallenge } from '#services/challenge-args.ts';
import { useReadings } from '#services/use-readings.ts';
import { ChallengeView } from './challenge-view.tsx';
import { challengeSeenCardFlagId, challengeSeenFlagId } from './seen-flags.ts';
import { useChallengeProgress } from './use-challenge-progress.ts';

/** A solar term, and how near the user is to its seal. */
export default function ChallengePage({ termYear, termIndex }: TermChallenge) {
  const challenge = { termYear, termIndex };
  const progress = useChallengeProgress(challenge);
  const readings = useReadings();
  const [fresh] = useState(() => !readings.hasFlag(challengeSeenFlagId(challenge)));
  useEffect(() => logFeatureUse('term_challenge', 'view'), []);
  return (
    <ChallengeView
      progress={progress}
      fresh={fresh}
      onSealLands={() => {
        readings.setFlag(challengeSeenFlagId(challenge));
        readings.setFlag(challengeSeenCardFlagId(challenge));
      }}
    />
  );
}
