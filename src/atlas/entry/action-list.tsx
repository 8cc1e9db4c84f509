import { useType } from '#ui/controls/use-type.ts';
import styles from './action-list.module.css';

/** Small things to do, each behind a dot of seal red. */
export function ActionList({ actions }: { readonly actions: readonly string[] }) {
  const type = useType();
  return (
    <ul className={styles.actions} style={type.plain(14, { height: 1.7, em: 0.02 })}>
      {actions.map((action) => (
        <li key={action}>{action}</li>
      ))}
    </ul>
  );
}
