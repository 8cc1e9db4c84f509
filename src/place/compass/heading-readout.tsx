import { useEffect, useState } from 'react';
import { useType } from '#ui/controls/use-type.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { HeadingService, HeadingState } from './heading-service.ts';

const shownForMs = 10_000;

/** The degrees worth showing: of a compass that is neither vague nor near a pole. */
function readoutDegrees(state: HeadingState): number | undefined {
  if (state.kind !== 'ok' || state.caution || state.accuracyDegrees > 25) return undefined;
  return Math.round(state.true ?? state.magnetic) % 360;
}

/** Where the phone faces, in whole degrees, for ten seconds after each good reading. */
export function useHeadingDegrees(service: HeadingService): number | undefined {
  const { active } = useMotionSettings();
  const isReduced = useReducedMotion();
  const isOn = active && !isReduced;
  const [degrees, setDegrees] = useState<number>();
  useEffect(() => {
    if (!isOn) return;
    let expiry: ReturnType<typeof setTimeout> | undefined;
    const stop = service.headingStream((state) => {
      const next = readoutDegrees(state);
      clearTimeout(expiry);
      if (next !== undefined) expiry = setTimeout(() => setDegrees(undefined), shownForMs);
      setDegrees(next);
    });
    return () => {
      clearTimeout(expiry);
      stop();
      setDegrees(undefined);
    };
  }, [service, isOn]);
  return degrees;
}

/** A small running number, for the eye only. */
export function HeadingReadout({ service }: { readonly service: HeadingService }) {
  const type = useType();
  const degrees = useHeadingDegrees(service);
  if (degrees === undefined) return null;
  return (
    <span aria-hidden="true" style={{ ...type.plain(12), fontVariantNumeric: 'tabular-nums' }}>
      {degrees}°
    </span>
  );
}
