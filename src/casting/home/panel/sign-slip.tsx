import { signSlip } from '#services/sign-viewer.ts';
import type { ResultEntrance } from '../state/home-view.ts';
import { useHomeView } from './home-context.ts';

interface SignSlipProps {
  /** The control that it lies under. */
  readonly entrance: ResultEntrance;
  /** Left out where any sign may open. */
  readonly signId?: string | undefined;
  readonly width: number | string;
}

/** The unseen slip under a control, from which the card of the sign rises that it opened. */
export function SignSlip({ entrance, signId, width }: SignSlipProps) {
  const { resultOpening, resultEntrance, openingSignId } = useHomeView();
  const isSource = resultOpening && resultEntrance === entrance && openingSignId !== undefined;
  if (!isSource || (signId !== undefined && signId !== openingSignId)) return null;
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
