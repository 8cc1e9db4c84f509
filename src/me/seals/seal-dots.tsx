import type { CSSProperties } from 'react';
import styles from './seal-dots.module.css';

/** Three places for the seals of a day; whatever shows them says how many there are. */
export const SealDots = ({ seals }: { readonly seals: number }) => (
  <span className={styles.dots} style={{ '--seals': seals } as CSSProperties} aria-hidden="true" />
);
