import { memo, useMemo } from 'react';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { type SlipLook, type SlipMark, slipRadius } from './slip-marks.ts';

/** How letters are written on the slips of this page. */
export function useSlipLook(): SlipLook {
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  return useMemo(
    () => ({ families: 'var(--body-families)', spaced: isCjkLanguage(language), textScale }),
    [language, textScale],
  );
}

interface SlipPictureProps extends Size {
  readonly marks: readonly SlipMark[];
}

/** What is on a slip; its name is said by whatever shows it. */
export const SlipPicture = memo(function SlipPicture({ marks, width, height }: SlipPictureProps) {
  return (
    <svg
      style={{ display: 'block', direction: 'ltr' }}
      width={width}
      height={height}
      fill="none"
      textAnchor="middle"
      aria-hidden="true"
    >
      {marks.map((mark, place) => drawingOf(mark, place, { width, height }))}
    </svg>
  );
});

function drawingOf(mark: SlipMark, key: number, { width, height }: Size) {
  switch (mark.kind) {
    case 'border': {
      const inset = mark.width / 2;
      return (
        <rect
          key={key}
          x={inset}
          y={inset}
          width={Math.max(0, width - mark.width)}
          height={height - mark.width}
          rx={slipRadius - inset}
          stroke={mark.color}
          strokeWidth={mark.width}
        />
      );
    }
    case 'circle': {
      const { x, y, radius, color, isFilled } = mark;
      return isFilled ? (
        <circle key={key} cx={x} cy={y} r={radius} fill={color} />
      ) : (
        <circle key={key} cx={x} cy={y} r={radius - 0.5} stroke={color} />
      );
    }
    case 'text':
      return (
        <text
          key={key}
          x={mark.x + mark.spacing / 2}
          y={mark.baseline}
          fill={mark.color}
          style={{
            font: `${mark.weight} ${mark.size}px ${mark.families}`,
            letterSpacing: mark.spacing || undefined,
          }}
        >
          {mark.text}
        </text>
      );
  }
}
