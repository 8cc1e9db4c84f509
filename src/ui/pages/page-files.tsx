import { type ComponentType, useEffect, useState } from 'react';
import { loadedPart, loadPart, loadPartAgain } from '#platform/load-part.ts';
import { useRetry } from '../use-retry.ts';
import { LoadFailure } from './page-notice.tsx';

export interface PageFilesProps {
  readonly name: string;
  readonly load: () => Promise<{ readonly default: ComponentType }>;
  /** For a browser that can't try again otherwise. */
  readonly startAnew: () => void;
}

/** A page that stands inside of another, as soon as its files are there. */
export function PageFiles({ name, load, startAnew }: PageFilesProps) {
  const [page, setPage] = useState(() => loadedPart(load));
  const [tries, setTries] = useState(1);
  const [failed, setFailed] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the way out is asked for when it is needed
  useEffect(() => {
    if (page || failed) return;
    const files = tries === 1 ? loadPart(load) : loadPartAgain(load, startAnew);
    files.then(setPage, (error) => {
      console.warn(`The page ${name} did not load:`, error);
      setFailed(true);
    });
  }, [name, load, page, failed, tries]);

  // Without a new start, which may come only when somebody asks for the page.
  useRetry(failed && !page, () => void loadPart(load).then(setPage, () => {}));

  const tryAgain = () => {
    setTries(tries + 1);
    setFailed(false);
  };
  if (page) return <page.default />;
  return failed ? <LoadFailure onRetry={tryAgain} /> : null;
}
