/*
 * Shows slip marks as page elements and gathers the look they are laid out with. The hook joins
 * language, text scale and contrast into one look; the marks computed from it come back to the
 * picture, which turns each into an absolutely measured span. The kind of a mark picks both its
 * CSS class and its inline style.
 */
import { type CSSProperties, memo, useMemo } from 'react';
import { browserWindow } from '#platform/window.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { useValue } from '#ui/use-value.ts';
import { brushFamilies, type SlipLook, type SlipMark, slipRadius } from './slip-marks.ts';
import styles from './slip-picture.module.css';

/** How letters are written on the slips of this page. */
export function useSlipLook(): SlipLook {
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const isClear = useValue(browserWindow.highContrast);
  // The look stays the same object until one of its values changes, so work that depends on it can
  // be kept. The families are a CSS variable, which elements resolve but a canvas font cannot.
  return useMemo(
    () => ({
      families: 'var(--body-families)',
      spaced: isCjkLanguage(language),
      textScale,
      isClear,
    }),
    [language, textScale, isClear],
  );
}

interface SlipPictureProps extends Size {
  readonly marks: readonly SlipMark[];
}

/** What is on a slip; its name is said by whatever shows it. */
export const SlipPicture = memo(function SlipPicture({ marks, width, height }: SlipPictureProps) {
  // The memo compares marks by identity, so a caller has to pass the same array to spare a render.
  // Brush families are set once on the outer span and inherited.
  return (
    <span
      className={styles.picture}
      style={{ width, height, fontFamily: brushFamilies }}
      aria-hidden="true"
    >
      {marks.map((mark, place) => (
        <span key={place} className={styles[mark.kind]} style={styleOf(mark)}>
          {mark.kind === 'text' && mark.lines.join('\n')}
        </span>
      ))}
    </span>
  );
});

function styleOf(mark: SlipMark): CSSProperties {
  switch (mark.kind) {
    case 'border':
      return { borderWidth: mark.width, borderColor: mark.color, borderRadius: slipRadius };
    case 'circle': {
      const { x, y, radius, color, isFilled } = mark;
      // Turns centre and radius into a box: x 38.5 with radius 3 gives left 35.5 and width 6.
      return {
        left: x - radius,
        top: y - radius,
        width: 2 * radius,
        height: 2 * radius,
        ...(isFilled ? { background: color } : { borderColor: color, borderWidth: 1 }),
      };
    }
    case 'text':
      // Letter spacing also follows the last letter; an equal margin in front evens that out.
      return {
        top: mark.top,
        marginLeft: mark.spacing,
        fontSize: mark.size,
        fontWeight: mark.weight,
        lineHeight: `${mark.lineHeight}px`,
        letterSpacing: mark.spacing,
        color: mark.color,
        // Long lists take their time, too.
        ...(mark.families !== brushFamilies && { fontFamily: mark.families }),
      };
  }
}
