import { signSlip } from '#services/sign-viewer.ts';
import type { ResultEntrance } from '../state/home-view.ts';
import { useHomePart } from './home-context.ts';

interface SignSlipProps {
  /** The control that it lies under. */
  readonly entrance: ResultEntrance;
  /** Left out where any sign may open. */
  readonly signId?: string | undefined;
  readonly width: number | string;
}

/** The unseen slip under a control, from which the card of the sign rises that it opened. */
export function SignSlip({ entrance, signId, width }: SignSlipProps) {
  const openingSignId = useHomePart((view) =>
    view.resultOpening && view.resultEntrance === entrance ? view.openingSignId : undefined,
  );
  if (openingSignId === undefined || (signId ?? openingSignId) !== openingSignId) return null;
  return (
    <span
      {...signSlip(openingSignId)}
      style={{
        position: 'absolute',
        left: '50%',
        top: '50%',
        width,
        aspectRatio: '334 / 606',
        translate: '-50% -50%',
        pointerEvents: 'none',
      }}
    />
  );
}
