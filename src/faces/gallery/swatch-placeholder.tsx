import type { CSSProperties } from 'react';
import styles from './swatch-placeholder.module.css';

interface SwatchPlaceholderProps {
  /** CSS colours. */
  readonly ink: string;
  readonly ground?: string;
  /** Nothing is on its way. */
  readonly isStill?: boolean;
}

/** Stands for a wallpaper that isn't there yet: three lines, as low as on a lock screen. */
export const SwatchPlaceholder = ({ ink, ground, isStill = false }: SwatchPlaceholderProps) => (
  <span
    className={styles.swatch}
    style={{ '--bars': ink, background: ground } as CSSProperties}
    data-still={isStill || undefined}
    aria-hidden="true"
  >
    <span className={styles.bars} />
  </span>
);
