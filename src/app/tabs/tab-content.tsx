import { useEffect, useState } from 'react';
import { loadedPart, loadPart, loadPartAgain } from '#platform/load-part.ts';
import { useServices } from '#services/use-services.ts';
import { LoadFailure } from '#ui/pages/page-notice.tsx';
import { startAnewAt } from '../links/start-anew-at.tsx';
import type { Tab } from './tabs.ts';

/** A main page as soon as its files are there. */
export function TabContent({ tab }: { readonly tab: Tab }) {
  const { platform } = useServices();
  const [page, setPage] = useState(() => loadedPart(tab.load));
  const [tries, setTries] = useState(1);
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    if (page || failed) return;
    const files =
      tries === 1
        ? loadPart(tab.load)
        : loadPartAgain(tab.load, () => void startAnewAt(undefined, platform));
    files.then(setPage, (error) => {
      console.warn(`The page ${tab.name} did not load:`, error);
      setFailed(true);
    });
  }, [tab, page, failed, tries, platform]);

  const tryAgain = () => {
    setTries(tries + 1);
    setFailed(false);
  };
  if (page) return <page.default />;
  return failed ? <LoadFailure onRetry={tryAgain} /> : null;
}
