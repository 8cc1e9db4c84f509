import styles from './app-root.module.css';

/** The app once it has started. */
export function AppRoot() {
  return (
    <main className={styles.shell}>
      <h1>Tessavel</h1>
    </main>
  );
}
