/*
 * Shows the first paragraph of a text and folds the others away behind a button, which is left out
 * when there are no others.
 */
import { useId, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Prose } from '../entry/section.tsx';
import styles from './essay.module.css';

/** Its first paragraph, and the rest for whoever wants it. */
export function Essay({ paragraphs }: { readonly paragraphs: readonly string[] }) {
  const text = useText();
  const type = useType();
  const [isOpen, setOpen] = useState(false);
  // The button refers to the fold by this id, even while it is closed: the fold stays in the page
  // and is only made inert, so that its text can be neither focused nor tapped.
  const restId = useId();
  // At least one paragraph is needed, as the first is taken for granted below.
  const [first, ...rest] = paragraphs;
  return (
    <div className={styles.essay} data-testid="term-detail-essay">
      <Prose>{first!}</Prose>
      {rest.length > 0 && (
        <>
          <div id={restId} className={styles.fold} data-open={isOpen || undefined} inert={!isOpen}>
            <div>
              {rest.map((paragraph) => (
                <Prose key={paragraph}>{paragraph}</Prose>
              ))}
            </div>
          </div>
          <Pressable
            className={styles.toggle}
            style={type.plain(13, { em: 0.1 })}
            aria-expanded={isOpen}
            aria-controls={restId}
            testId="term-detail-essay-toggle"
            onTap={() => setOpen(!isOpen)}
          >
            {text(isOpen ? 'solarTermCollapse' : 'solarTermExpand')}
            <RowChevron isOpen={isOpen} />
          </Pressable>
        </>
      )}
    </div>
  );
}
