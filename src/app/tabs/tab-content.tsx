import { type ComponentType, useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { EmptyTab } from './empty-tab.tsx';
import styles from './tab-content.module.css';
import type { Tab } from './tabs.ts';

type PageFile = { readonly default: ComponentType };

const files = new Map<Tab, Promise<PageFile>>();

/** Fetches the page's files; asked again after a failure, it tries again. */
export function loadTab(tab: Tab): Promise<PageFile> {
  let file = files.get(tab);
  if (!file) {
    file = tab.load ? tab.load() : Promise.resolve({ default: () => <EmptyTab tab={tab} /> });
    files.set(tab, file);
    file.catch(() => files.delete(tab));
  }
  return file;
}

/** A main page as soon as its files are there. */
export function TabContent({ tab }: { readonly tab: Tab }) {
  const [Page, setPage] = useState<ComponentType>();
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    if (failed) return;
    loadTab(tab).then(
      ({ default: Loaded }) => setPage(() => Loaded),
      (error) => {
        console.warn(`The page ${tab.name} did not load:`, error);
        setFailed(true);
      },
    );
  }, [tab, failed]);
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
