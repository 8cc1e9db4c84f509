import type { ReactNode } from 'react';
import styles from './photo-thumb-frame.module.css';

interface PhotoThumbFrameProps {
  readonly side: number;
  /** Fills the square. */
  readonly children: ReactNode;
}

/** A photo among others: cut to a square, in a line as fine as the screen can draw. */
export const PhotoThumbFrame = ({ side, children }: PhotoThumbFrameProps) => (
  <span className={styles.frame} style={{ width: side, height: side }}>
    {children}
  </span>
);
