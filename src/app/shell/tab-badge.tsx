import styles from './tab-badge.module.css';

/** Pops up beside a tab's icon and fades away again. */
export function TabBadge({ shown, testId }: { readonly shown: boolean; readonly testId: string }) {
  return <span className={styles.badge} data-shown={shown || undefined} data-testid={testId} />;
}
