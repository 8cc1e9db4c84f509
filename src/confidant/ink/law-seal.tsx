import type { CSSProperties } from 'react';
import type { Color } from '#ui/color/color.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { usePanelColors } from '#ui/skin/use-skin.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { cssOf, inkTextStyle } from '#ui/text/styles.ts';
import styles from './law-seal.module.css';

const { fontFamily } = cssOf(inkTextStyle(11));

/** The usual reds have edges of their own; those of any other are blended from it. */
const edges: ReadonlyMap<Color, object> = new Map([
  [0xffa54436, { '--lit': '#b8503f', '--shaded': '#94392d' }],
  [0xffcf4b3a, { '--lit': '#dd6150', '--shaded': '#b03c2e' }],
]);

/** The small red seal at the end of an answer. Where that is just being written, it is stamped last. */
export function LawSeal({ tiltRadians }: { readonly tiltRadians: number }) {
  const { badgeDiameter, badgeGlyphSize } = useTabBarMetrics();
  const look: CSSProperties = {
    ...edges.get(usePanelColors().seal),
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
