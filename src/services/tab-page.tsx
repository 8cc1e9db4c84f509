import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { useValue } from '#ui/use-value.ts';
import type { DeepLink } from './deep-link.ts';
import styles from './tab-page.module.css';
import type { TabName } from './tabs.ts';
import { useServices } from './use-services.ts';

/** The main page around a view; none on pages over them, and in the catalogue. */
export const TabScope = createContext<TabName | undefined>(undefined);

/** Whether people look at the main page around the view; on pages over them they always do. */
export function useIsTabChosen(): boolean {
  const tab = useContext(TabScope);
  return useValue(useServices().shell.currentTab) === tab || tab === undefined;
}

const unseenMs = 1000;

/**
 * What a main page is drawn from, once that has rested for a second while nobody looks at the page:
 * until then the time belongs to the one that is seen.
 */
export function useWhenSeen<T>(value: T): T {
  const isSeen = useIsTabChosen();
  const [last, setLast] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setLast(value), isSeen ? 0 : unseenMs);
    return () => clearTimeout(timer);
  }, [value, isSeen]);
  return isSeen ? value : last;
}

/**
 * For the element by which a main page scrolls: the dock gives way while it does, and a link or a
 * tap on the page's own button brings it to its top.
 */
export function useTabScroller(): (element: HTMLElement | null) => void {
  const tab = useContext(TabScope);
  const { shell } = useServices();
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  useEffect(() => {
    if (scroller && tab) return shell.addScroller(scroller, tab);
  }, [shell, scroller, tab]);
  return setScroller;
}

/** A main page that scrolls as a whole, clear of notches and the dock. */
export function TabScroller({ children }: { readonly children: ReactNode }) {
  return (
    <div ref={useTabScroller()} className={styles.scroller}>
      <div className={styles.content}>{children}</div>
    </div>
  );
}

/** Hands a main page each link that leads to it, once the page is there to take it. */
export function useArrivingLink(take: (link: DeepLink) => void): void {
  const tab = useContext(TabScope);
  const { shell } = useServices();
  const arrival = useValue(shell.arrival);
  useEffect(() => {
    if (!arrival || arrival.tab !== tab) return;
    shell.arrival.value = undefined;
    take(arrival.link);
  });
}
