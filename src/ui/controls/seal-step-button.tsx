/*
 * Builds a checkbox button around a small round seal: an outline with a glyph ring laid out in the
 * same seal. The button takes its measures from the caller while the ring keeps its diameter of
 * 28, so the area for taps can be larger than what is seen. The stamped state goes both to the
 * ring and to the checked state that a screen reader tells.
 */
import type { ReactNode } from 'react';
import { type Color, cssColor } from '../color/color.ts';
import type { Size } from '../layout/device-layout.ts';
import { inkBlackColor } from '../skin/skin-tones.ts';
import { GlyphRing } from './glyph-ring.tsx';
import { Pressable } from './pressable.tsx';
import styles from './seal-step-button.module.css';

interface SealStepButtonProps {
  readonly stamped: boolean;
  /** What the step is, for those who don't see it. */
  readonly label: string;
  readonly tiltRadians?: number;
  /**
   * Without it the button is switched off, but still tells whether the step is done.
   */
  readonly onTap?: () => void;
  readonly size: Size;
  /** Where the seal lies in the box. */
  readonly offset?: { readonly x: number; readonly y: number };
  readonly ringColor?: Color;
  readonly wrap?: (seal: ReactNode) => ReactNode;
  readonly testId?: string;
}

/** A small round seal that marks a step as done. */
export function SealStepButton(props: SealStepButtonProps) {
  const { stamped, label, tiltRadians, onTap, size, testId } = props;
  const { offset = { x: 0, y: 0 }, ringColor = inkBlackColor(0.38), wrap = (seal) => seal } = props;
  // Made apart from the button so that the caller's wrapper encloses the seal alone; the offset
  // then moves the wrapper along with it.
  const seal = (
    <span className={styles.seal}>
      <span className={styles.outline} style={{ borderColor: cssColor(ringColor) }} />
      <span className={styles.stamp}>
        <GlyphRing
          stamped={stamped}
          glyph="印"
          diameter={28}
          glyphSize={12}
          tiltRadians={tiltRadians}
        />
      </span>
    </span>
  );
  return (
    <Pressable
      className={styles.box}
      style={{ width: size.width, height: size.height }}
      enabled={onTap !== undefined}
      press={{ scale: 0.94, opacity: 1 }}
      role="checkbox"
      aria-checked={stamped}
      aria-label={label}
      testId={testId}
      onTap={onTap}
    >
      <span className={styles.content}>
        <span
          className={styles.place}
          style={{ insetInlineStart: offset.x, top: offset.y }}
          data-seal
        >
          {wrap(seal)}
        </span>
      </span>
    </Pressable>
  );
}
