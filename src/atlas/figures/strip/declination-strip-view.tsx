/*
 * Gathers the props, the skin, the language and the text scale into one input and hands it to two
 * painters. The chart is one picture; the Sun's dot is a second one of the same size inside
 * LateFigure, so it is painted apart from the chart.
 */
import { useCallback, useMemo } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { LateFigure } from '../late-figure.tsx';
import styles from './declination-strip.module.css';
import {
  type DeclinationStripInput,
  paintDeclinationStrip,
  paintSunOnStrip,
} from './declination-strip.ts';

interface DeclinationStripProps {
  readonly width: number;
  readonly sunLongitude: number;
  readonly termIndex: number;
}

export function DeclinationStrip({ width, sunLongitude, termIndex }: DeclinationStripProps) {
  const text = useText();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const skin = useSkin();
  // Both paint callbacks depend on this object alone, so they keep their identity until one of the
  // listed values changes.
  const input: DeclinationStripInput = useMemo(
    () => ({
      skin,
      sunLongitude,
      termIndex,
      labels: {
        equator: text('atlasEquatorLabel'),
        daysLonger: text('atlasDaysLongerLabel'),
        nightsLonger: text('atlasNightsLongerLabel'),
      },
      language,
      textScale,
    }),
    [skin, sunLongitude, termIndex, text, language, textScale],
  );
  const paint = useCallback(
    (pen: Pen, size: Size) => paintDeclinationStrip(pen, size, input),
    [input],
  );
  const paintSun = useCallback(
    (pen: Pen, size: Size) => paintSunOnStrip(pen, size, input),
    [input],
  );
  // Larger text gets a taller strip: 120 at a text scale of 1, 160 at 1.5. Both pictures must
  // share this size, because the Sun's place is worked out from it.
  const size = { width, height: 120 + 80 * (textScale - 1) };
  return (
    <div className={styles.strip}>
      <Painted {...size} paint={paint} />
      <LateFigure className={styles.sun}>
        <Painted {...size} paint={paintSun} />
      </LateFigure>
    </div>
  );
}
