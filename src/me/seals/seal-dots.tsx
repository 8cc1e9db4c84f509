import { classNames } from '#ui/controls/class-names.ts';
import styles from './seal-dots.module.css';

interface SealDotsProps {
  readonly seals: number;
  readonly className?: string | undefined;
}

/** Three places for the seals of a day; whatever shows them says how many there are. */
export const SealDots = ({ seals, className }: SealDotsProps) => (
  <span
    className={classNames(styles.dots, className)}
    data-seals={seals || undefined}
    aria-hidden="true"
  />
);
