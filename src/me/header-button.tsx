import { IconButton } from '#ui/controls/icon-button.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './me-tab.module.css';

interface HeaderButtonProps {
  readonly icon: IconName;
  readonly label: string;
  readonly testId: string;
  /** Something new waits behind it; the dot that says so is found by this id. */
  readonly dotTestId: string | false;
  readonly onTap: () => void;
}

export function HeaderButton({ dotTestId, ...button }: HeaderButtonProps) {
  return (
    <span className={styles.headerButton}>
      <IconButton {...button} size={22} />
      {dotTestId && <span className={styles.dot} data-testid={dotTestId} />}
    </span>
  );
}
