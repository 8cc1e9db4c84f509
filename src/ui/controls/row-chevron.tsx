import { Icon } from '../icons/icon.tsx';
import styles from './row-chevron.module.css';

interface RowChevronProps {
  /** Points down, as to something that lies open below. */
  readonly isOpen?: boolean;
}

/** At the end of a row that leads somewhere. */
export const RowChevron = ({ isOpen }: RowChevronProps) => (
  <span className={styles.chevron} data-open={isOpen || undefined}>
    <Icon name="forward" size={12} />
  </span>
);
