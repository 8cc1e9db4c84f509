/*
 * Draws a ring from one span: the size sets both sides and the stroke its border width.
 */
import styles from './progress-ring.module.css';

interface ProgressRingProps {
  readonly size: number;
  readonly stroke?: number;
}

export function ProgressRing({ size, stroke = 1.5 }: ProgressRingProps) {
  return (
    <span
      className={styles.ring}
      style={{ inlineSize: size, blockSize: size, borderWidth: stroke }}
    />
  );
}
