import type { CSSProperties } from 'react';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { cssOf, inkTextStyle } from '#ui/text/styles.ts';
import styles from './law-seal.module.css';

const { fontFamily } = cssOf(inkTextStyle(11));

/** The small red seal at the end of an answer. Where that is just being written, it is stamped last. */
export function LawSeal({ tiltRadians }: { readonly tiltRadians: number }) {
  const { badgeDiameter, badgeGlyphSize } = useTabBarMetrics();
  const look: CSSProperties = {
    width: badgeDiameter,
    height: badgeDiameter,
    fontFamily,
    fontSize: badgeGlyphSize,
    rotate: `${tiltRadians}rad`,
  };
  return (
    <span
      className={styles.seal}
      style={look}
      aria-hidden="true"
      data-testid="ask-law-seal"
      onAnimationEnd={() => sharedSound.lightHaptic()}
    >
      川
    </span>
  );
}
