import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { challengeIdText } from '#backend/manifest/challenge-schedule.ts';

/** Set once a term's seal has come down on its own page, and there or on the card of the Me tab. */
export const challengeSeenFlagId = (challenge: TermChallenge): string =>
  `challenge/${challengeIdText(challenge)}/seen`;

export const challengeSeenCardFlagId = (challenge: TermChallenge): string =>
  `challenge/${challengeIdText(challenge)}/seen-card`;
