import { useEffect, useMemo, useRef, useState } from 'react';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { inSpareTime } from '#platform/spare-time.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import type { KeptSigns } from '../use-kept-signs.ts';
import { normalizedQuery, openFilter, type ShelfFilter } from './shelf-filter.ts';
import { type ShelfResult, searchableShelf, showsTheSame } from './shelf-result.ts';

const fadeOutMs = 120;
const typingPauseMs = 600;

export interface ShelfFind {
  /** As the controls show it. */
  readonly wanted: ShelfFilter;
  readonly choose: (changes: Partial<ShelfFilter>) => void;
  /** The field for words is open. */
  readonly isSearching: boolean;
  readonly setSearching: (isSearching: boolean) => void;
  /** What stands on the shelf: it follows the controls with a short fade. */
  readonly shown: ShelfResult;
  readonly isFading: boolean;
}

/** Narrows the shelf down by what is chosen and typed. */
export function useShelfFind({ signs, readings, revision }: KeptSigns): ShelfFind {
  const text = useText();
  const [wanted, setWanted] = useState(openFilter);
  const [isSearching, setSearching] = useState(false);
  const { kind, method } = wanted;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the revision stands for the readings
  const shelf = useMemo(
    () => searchableShelf(text, signs, { kind, method }, readings),
    [text, signs, kind, method, readings, revision],
  );
  const next = useMemo(() => shelf.find(wanted), [shelf, wanted]);
  useEffect(() => {
    if (isSearching) return inSpareTime(shelf.readAhead);
  }, [isSearching, shelf]);
  const [shown, setShown] = useState(next);
  // Another object for each fade: one may begin in the same moment in which another ends.
  const [fade, setFade] = useState<object>();
  const isFading = fade !== undefined;

  // Only what looks different fades, and only when other signs were asked for.
  const isSeen = next.filter !== shown.filter && !showsTheSame(next, shown);
  if (!isFading && next !== shown) {
    if (isSeen) setFade({});
    else setShown(next);
  }

  const latest = useRef(next);
  useEffect(() => {
    latest.current = next;
  }, [next]);
  useEffect(() => {
    if (!fade) return;
    const timer = setTimeout(() => {
      setShown(latest.current);
      setFade(undefined);
    }, motionDuration(fadeOutMs));
    return () => clearTimeout(timer);
  }, [fade]);

  useSearchLog(next);
  const choose = (changes: Partial<ShelfFilter>) =>
    setWanted((before) => ({ ...before, ...changes }));
  return { wanted, choose, isSearching, setSearching, shown, isFading };
}

function resultsBucket(count: number): UsageWord<'search', 'results_bucket'> {
  if (count === 0) return '0';
  if (count <= 5) return '1_5';
  return count <= 20 ? '6_20' : '21_plus';
}

/** Notes how much was found once somebody has stopped typing. */
function useSearchLog({ filter, shownCount }: ShelfResult): void {
  const query = normalizedQuery(filter.query);
  const count = useRef(shownCount);
  count.current = shownCount;
  useEffect(() => {
    if (query === '') return;
    const timer = setTimeout(
      () => logUsage('search', { results_bucket: resultsBucket(count.current) }),
      typingPauseMs,
    );
    return () => clearTimeout(timer);
  }, [query]);
}
