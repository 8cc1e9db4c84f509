import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { openRoute } from '#services/routes.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './hall.module.css';

interface HallRow {
  readonly title: FixedMessageKey;
  readonly about: FixedMessageKey;
  readonly testId: string;
  readonly open: () => Promise<unknown>;
}

const rows: readonly HallRow[] = [
  {
    title: 'classicsTitle',
    about: 'classicsWorksLine',
    testId: 'hall-row-classics',
    open: () => openRoute('classicsShelf', {}),
  },
  {
    title: 'compendiumTitle',
    about: 'knowledgeSectionsLine',
    testId: 'hall-row-kb',
    open: () => openKnowledgeBasePage(),
  },
];

/** The ways to the old texts and to what explains the app. */
export function HallRows({ isCard }: { readonly isCard: boolean }) {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.rows} data-card={isCard || undefined}>
      {rows.map(({ title, about, testId, open }) => (
        <Pressable
          key={testId}
          className={styles.row}
          press={{ scale: 1, opacity: 0.7 }}
          testId={testId}
          onTap={() => void open()}
        >
          <span className={styles.rowTitle} style={type.display(16, { em: 0.12 })}>
            {text(title)}
          </span>{' '}
          <span className={styles.rowAbout} style={type.plain(12, { height: 1.5, em: 0.06 })}>
            {text(about)} <ForwardChevron />
          </span>
        </Pressable>
      ))}
    </div>
  );
}
