import { type ComponentType, useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { loadedTab, loadTab } from './load-tab.tsx';
import styles from './tab-content.module.css';
import type { Tab } from './tabs.ts';

/** A main page as soon as its files are there. */
export function TabContent({ tab }: { readonly tab: Tab }) {
  const [Page, setPage] = useState<ComponentType | undefined>(() => loadedTab(tab));
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    if (Page || failed) return;
    loadTab(tab).then(
      (loaded) => setPage(() => loaded),
      (error) => {
        console.warn(`The page ${tab.name} did not load:`, error);
        setFailed(true);
      },
    );
  }, [tab, Page, failed]);
  if (Page) return <Page />;
  return failed ? <LoadFailure onRetry={() => setFailed(false)} /> : null;
}

function LoadFailure({ onRetry }: { readonly onRetry: () => void }) {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.failure} role="alert" style={type.plain(15, { height: 1.5 })}>
      <p>{text('pageLoadFailed')}</p>
      <Pressable className={styles.retry} style={type.plain(15, { weight: 600 })} onTap={onRetry}>
        {text('tryAgainButton')}
      </Pressable>
    </div>
  );
}
