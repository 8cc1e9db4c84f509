import { lazy, Suspense } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { TabScroller } from '#services/tab-page.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './tab-content.module.css';
import type { Tab } from './tabs.ts';

const Samples = __CATALOGUE__ ? lazy(() => import('./tab-samples.tsx')) : () => null;

/** Stands in for a page that isn't built yet; in development there is something to try on it. */
export function EmptyTab({ tab }: { readonly tab: Tab }) {
  const text = useText();
  const type = useType();
  return (
    <TabScroller>
      <div className={styles.empty}>
        <h1 style={type.display(22, { weight: 700, height: 1.2, em: 0.2 })}>{text(tab.title)}</h1>
        <Suspense>
          <Samples name={tab.name} />
        </Suspense>
      </div>
    </TabScroller>
  );
}
