import styles from './seal-dots.module.css';

/** Three places for the seals of a day; whatever shows them says how many there are. */
export const SealDots = ({ seals }: { readonly seals: number }) => (
  <span className={styles.dots} data-seals={seals || undefined} aria-hidden="true" />
);
