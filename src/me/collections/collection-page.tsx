/*
 * Lays out a settings page of sign entries, grouped under headers of lunar months. The entries are
 * grouped by byLunarMonth, useGrowingList says how many of them to build so far, and beginningOf
 * cuts the months to that number. The caller decides what an entry looks like: its children
 * function draws the share of each month. An empty list gets a message in place of the months.
 */
import { type ReactNode, useMemo } from 'react';
import { beginningOf } from '#base/beginning-of.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { type ItemSize, useGrowingList } from '#ui/layout/use-growing-list.tsx';
import styles from './collections.module.css';
import { byLunarMonth, type MonthOfEntries } from './months.ts';

const entriesOf = <Entry,>({ entries }: MonthOfEntries<Entry>) => entries;

interface CollectionPageProps<Entry> {
  readonly title: FixedMessageKey;
  readonly empty: FixedMessageKey;
  /** The latest first. */
  readonly entries: readonly Entry[];
  /**
   * Gets the whole month even while only a part of it is built, so the count in the header doesn't
   * grow as people scroll.
   */
  readonly countText: (text: Text, ofMonth: readonly Entry[]) => string;
  /** How much of them fits on a screen. */
  readonly size: ItemSize;
  readonly children: (ofMonth: readonly Entry[]) => ReactNode;
}

/** All that people put to their signs of one kind, by lunar month. */
export function CollectionPage<Entry extends { readonly sign: SignResult }>(
  props: CollectionPageProps<Entry>,
) {
  const { title, empty, entries, countText, size, children } = props;
  const text = useText();
  const type = useType();
  const months = useMemo(() => byLunarMonth(text, entries), [text, entries]);
  // Counts entries, not months, so a month can be cut partway. With 16 built and months of 10 and
  // 20 entries, the second one draws 6 items under a header that counts 20.
  const { built, unbuilt } = useGrowingList(entries.length, size);
  return (
    <SettingsPage title={text(title)}>
      {entries.length === 0 ? (
        <p className={styles.empty} style={type.plain(13, { height: 1.8 })}>
          {text(empty)}
        </p>
      ) : (
        <div className={styles.months}>
          {beginningOf(months, entriesOf, built).map(({ group: { name, entries }, items }) => (
            <section key={name}>
              <header className={styles.monthHeader}>
                <h2 className={styles.month} style={type.display(11.5, { height: 1.5, em: 0.22 })}>
                  {name}
                </h2>
                <span className={styles.count} style={type.plain(11.5, { height: 1.5, em: 0.06 })}>
                  {countText(text, entries)}
                </span>
              </header>
              {children(items)}
            </section>
          ))}
          {unbuilt}
        </div>
      )}
    </SettingsPage>
  );
}
