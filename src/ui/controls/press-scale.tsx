import type { CSSProperties, PointerEvent } from 'react';
import styles from './pressable.module.css';

export interface PressLook {
  /** 0.96 unless told otherwise. */
  readonly scale?: number;
  /** 0.82 unless told otherwise. */
  readonly opacity?: number;
}

const release = ({ currentTarget }: PointerEvent) => currentTarget.removeAttribute('data-pressed');

/** The mark is set on the element itself: a touch must show at once, without drawing a view. */
export const pressMarks = {
  onPointerDown: ({ currentTarget }: PointerEvent) =>
    currentTarget.setAttribute('data-pressed', ''),
  onPointerUp: release,
  onPointerCancel: release,
  onPointerLeave: release,
};

export const pressClass = styles.press;

export const pressStyle = ({ scale = 0.96, opacity = 0.82 }: PressLook): CSSProperties =>
  ({ '--pressed-scale': scale, '--pressed-opacity': opacity }) as CSSProperties;
