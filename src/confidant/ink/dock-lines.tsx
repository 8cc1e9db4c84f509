import type { ReactNode } from 'react';
import styles from './dock-lines.module.css';

/**
 * Grows from the middle of the dock's upper edge as the dock opens, which an element around it tells
 * by `--open`, from 0 to 1.
 */
export const DockEdge = () => (
  <span className={styles.edge} aria-hidden="true" data-testid="paper-dock-edge" />
);

/** Writing paper: a rule in the colour `--rule` under each row of the height `--row`. */
export const RuledPaper = ({ children }: { readonly children: ReactNode }) => (
  <div className={styles.ruled} data-testid="paper-dock-line-box">
    {children}
  </div>
);
