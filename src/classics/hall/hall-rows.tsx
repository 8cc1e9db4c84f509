import { useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './hall.module.css';

/** The ways to the old texts and to what explains the app. */
export function HallRows({ isCard }: { readonly isCard: boolean }) {
  const text = useText();
  const count = useBookCount();
  return (
    <div className={styles.rows} data-card={isCard || undefined}>
      <HallRow
        title={text('classicsTitle')}
        about={count > 0 ? text('classicsWorkCount', { count }) : text('classicsWorksLine')}
        isOneLine
        testId="hall-row-classics"
        onTap={() => void openRoute('classicsShelf', {})}
      />
      <HallRow
        title={text('compendiumTitle')}
        about={text('knowledgeSectionsLine')}
        testId="hall-row-kb"
        onTap={() => void openKnowledgeBasePage()}
      />
    </div>
  );
}

/** How many old texts there are on the shelf; none until their list is there. */
function useBookCount(): number {
  const { catalogue } = useServices().classics;
  useEffect(() => {
    // Without it the row only says less, and the shelf tells what went wrong.
    void catalogue.load();
  }, [catalogue]);
  return useValue(catalogue.current)?.books.length ?? 0;
}

interface HallRowProps {
  readonly title: string;
  readonly about: string;
  /** A list of names may end in dots: the page behind it has them all. */
  readonly isOneLine?: boolean;
  readonly testId: string;
  readonly onTap: () => void;
}

function HallRow({ title, about, isOneLine, testId, onTap }: HallRowProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.row}
      press={{ scale: 1, opacity: 0.7 }}
      testId={testId}
      onTap={onTap}
    >
      <span className={styles.rowTitle} style={type.display(16, { em: 0.12 })}>
        {title}
      </span>{' '}
      <span className={styles.rowAbout} style={type.plain(12, { height: 1.5, em: 0.06 })}>
        <span data-one-line={isOneLine}>{about}</span> <ForwardChevron />
      </span>
    </Pressable>
  );
}
