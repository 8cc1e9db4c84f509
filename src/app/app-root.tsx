import { useEffect } from 'react';
import { useServices } from '#services/use-services.ts';
import styles from './app-root.module.css';

/** The app once it has started. */
export function AppRoot() {
  const { account, appearance, settings } = useServices();

  useEffect(
    () =>
      account.listen(() => {
        settings.setCurrentScope(account.accountId);
        appearance.skin.showAtOnce(settings.skinKind);
      }),
    [account, appearance, settings],
  );

  return (
    <main className={styles.shell}>
      <h1>Tessavel</h1>
    </main>
  );
}
