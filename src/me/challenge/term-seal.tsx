/*
 * Draws the seal of a term through SealStampTile, choosing its glyphs, caption, label and state
 * from the progress. Completion decides whether it is stamped, and fresh only whether the stamp is
 * seen coming down.
 */
import { yearGanzhi } from '#calendar/sexagenary.ts';
import type { TermChallengeProgress } from '#days/term-challenge-progress.ts';
import { useText } from '#l10n/use-text.tsx';
import { SealStampTile } from '#ui/controls/seal-stamp-tile.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import { challengeTermName, sealTileLabel, termGlyphs } from './challenge-texts.ts';

interface TermSealProps {
  /**
   * Just these two fields, so a seal can be drawn without the full progress with its days and
   * pentads.
   */
  readonly progress: Pick<TermChallengeProgress, 'challenge' | 'completedAtMs'>;
  readonly size: number;
  /** Comes down before the user's eyes, as only the first time. */
  readonly fresh?: boolean;
  /**
   * This and the next two go on to the tile untouched; one that is left out isn't passed at all.
   */
  readonly presses?: boolean;
  readonly delayMs?: number;
  readonly onStampStart?: () => void;
}

/** The seal of a term: an empty frame until it is earned. */
export function TermSeal({ progress, size, fresh = false, ...stamp }: TermSealProps) {
  const text = useText();
  const { seal } = useSkin();
  const { challenge, completedAtMs } = progress;
  // Compared with undefined, so any time counts as earned, even 0. Unless stamped, nothing is
  // animated however fresh the seal is, and the label is the bare name of the term without a seal
  // or year.
  const stamped = completedAtMs !== undefined;
  return (
    <SealStampTile
      text={termGlyphs(challenge)}
      caption={yearGanzhi(challenge.termYear)}
      size={size}
      color={seal}
      stamped={stamped}
      animateOnShow={stamped && fresh}
      label={stamped ? sealTileLabel(text, challenge) : challengeTermName(text, challenge)}
      testId="term-seal"
      {...stamp}
    />
  );
}
