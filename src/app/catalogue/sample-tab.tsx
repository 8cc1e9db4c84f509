import { useText } from '#l10n/use-text.tsx';
import { TabScroller } from '#services/tab-page.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { Tab } from '../tabs/tabs.ts';
import styles from './tab-samples.module.css';
import { TabSamples } from './tab-samples.tsx';

/** Stands in for a main page, with something to try the shell on. */
export function SampleTab({ tab }: { readonly tab: Tab }) {
  const text = useText();
  const type = useType();
  return (
    <TabScroller>
      <div className={styles.page}>
        <h1 style={type.display(22, { weight: 700, height: 1.2, em: 0.2 })}>{text(tab.title)}</h1>
        <TabSamples name={tab.name} />
      </div>
    </TabScroller>
  );
}
