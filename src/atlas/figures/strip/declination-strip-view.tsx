import { useCallback } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintDeclinationStrip } from './declination-strip.ts';

interface DeclinationStripProps {
  readonly width: number;
  readonly sunLongitude: number;
  readonly termIndex: number;
  readonly markerOpacity?: number;
}

export function DeclinationStrip(props: DeclinationStripProps) {
  const { width, sunLongitude, termIndex, markerOpacity = 1 } = props;
  const text = useText();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const skin = useSkin();
  const paint = useCallback(
    (pen: Pen, size: Size) =>
      paintDeclinationStrip(pen, size, {
        skin,
        sunLongitude,
        termIndex,
        markerOpacity,
        labels: {
          equator: text('atlasEquatorLabel'),
          daysLonger: text('atlasDaysLongerLabel'),
          nightsLonger: text('atlasNightsLongerLabel'),
        },
        language,
        textScale,
      }),
    [skin, sunLongitude, termIndex, markerOpacity, text, language, textScale],
  );
  return <Painted width={width} height={120 + 80 * (textScale - 1)} paint={paint} />;
}
