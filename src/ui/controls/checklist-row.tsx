/*
 * Draws one step of a list as a seal button beside its written label. Both take their place from
 * one measurement of the text: the band's top shifts the seal down and adds to its height, while
 * the text's top becomes the label's padding. No state is kept here: `checked` comes in, and a tap
 * goes out through `onTap`. The written label is hidden from screen readers, because the button
 * already carries the same words.
 */
import type { ReactNode } from 'react';
import { type Color, cssColor } from '../color/color.ts';
import { useWindowData } from '../layout/window-data.tsx';
import { cssOf, type TextStyle } from '../text/styles.ts';
import styles from './checklist-row.module.css';
import { SealStepButton } from './seal-step-button.tsx';
import { placeTextBand } from './text-band.ts';

interface ChecklistRowProps {
  readonly label: string;
  readonly textStyle: TextStyle;
  readonly checked: boolean;
  readonly emphasisColor: Color;
  readonly ringColor?: Color;
  readonly tiltRadians?: number;
  readonly onTap?: () => void;
  readonly wrap?: (seal: ReactNode) => ReactNode;
  readonly testId?: string;
}

/** A step to do, with a seal for having done it. */
export function ChecklistRow(props: ChecklistRowProps) {
  const { label, textStyle, checked, emphasisColor, ringColor, tiltRadians } = props;
  const { onTap, wrap, testId } = props;
  const { textScale } = useWindowData();
  // A band that begins at 6 makes the button 34 high and offsets its seal by 6.
  const { bandTop, textTop } = placeTextBand(textStyle, { minimum: 1, textScale });
  return (
    <div className={styles.row}>
      <SealStepButton
        stamped={checked}
        label={label}
        size={{ width: 36, height: bandTop + 28 }}
        offset={{ x: 0, y: bandTop }}
        ringColor={ringColor}
        tiltRadians={tiltRadians}
        wrap={wrap}
        testId={testId}
        onTap={onTap}
      />
      <span
        className={styles.label}
        style={{
          ...cssOf(textStyle),
          ...(checked && { color: cssColor(emphasisColor) }),
          paddingBlockStart: textTop,
        }}
        aria-hidden="true"
      >
        {label}
      </span>
    </div>
  );
}
