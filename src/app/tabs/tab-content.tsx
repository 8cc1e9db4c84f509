import { type ComponentType, useEffect, useState } from 'react';
import { LoadFailure } from '#ui/pages/page-notice.tsx';
import { loadedTab, loadTab } from './load-tab.ts';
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
