/*
 * Sets a body of paragraphs in a box under a fixed title. The title is one of the app's own texts
 * and shows whatever the body holds; the paragraphs come from the document through
 * `KbParagraphColumn`.
 */
import type { KbBody } from '#backend/packs/knowledge-pack.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { KbParagraphColumn } from './kb-paragraph.tsx';
import styles from './kb-text.module.css';

/** What must not be missed. */
export function CalloutCard({ body }: { readonly body: KbBody }) {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.callout}>
      <p className={styles.calloutTitle} style={type.plain(11.5, { weight: 600, em: 0.2 })}>
        {text('knowledgeGoodToKnow')}
      </p>
      <KbParagraphColumn body={body} style={type.plain(15.5, { height: 1.85, em: 0.02 })} />
    </div>
  );
}
