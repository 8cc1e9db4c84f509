import { Icon } from '#ui/icons/icon.tsx';
import styles from './forward-chevron.module.css';

interface ForwardChevronProps {
  /** Points down, as to something that lies open below. */
  readonly isOpen?: boolean;
}

/** After what leads somewhere. */
export const ForwardChevron = ({ isOpen }: ForwardChevronProps) => (
  <span className={styles.chevron} data-open={isOpen || undefined}>
    <Icon name="forward" size={12} />
  </span>
);
