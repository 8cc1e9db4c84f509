/*
 * Opens the knowledge base at any anchor of the English document, or shows its page as it looks
 * with no document at all. The `empty` query parameter decides between the two. The list of
 * anchors is read from the shared knowledge pack, and a tap hands the anchor and the
 * `strictAnchor` flag to `openKnowledgeBasePage`.
 */
import { useMemo, useState } from 'react';
import { LanguagePacks } from '#backend/content/language-packs.ts';
import { type KbChapter, knowledgePack } from '#backend/packs/knowledge-pack.ts';
import { KnowledgePage } from '#classics/knowledge/knowledge-page.tsx';
import { memoryFiles } from '#platform/memory-files.ts';
import { pageAddress } from '#platform/page-address.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { useServices } from '#services/use-services.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useListenable } from '#ui/use-value.ts';
import styles from './words.module.css';

/**
 * Lists ids in document order, a parent before its children: a glossary chapter c with group g and
 * terms t and u gives c, g, t, u. Other chapters have items directly below them.
 */
const idsIn = (chapter: KbChapter): readonly string[] => [
  chapter.id,
  ...(chapter.kind === 'glossary'
    ? chapter.groups.flatMap(({ id, terms }) => [id, ...terms.map((term) => term.id)])
    : chapter.items.map(({ id }) => id)),
];

/** As on a device to which the app has brought no document. */
function useEmptyPacks() {
  const { platform } = useServices();
  // Kept across renders, so that the page below goes on with the same packs and their in-memory
  // files.
  return useMemo(() => {
    const { http, clock } = platform;
    return new LanguagePacks(knowledgePack, {
      address: __CONTENT_HOST__,
      http,
      clock,
      files: memoryFiles(),
      // Answers that nothing came packaged with the app; together with the fresh memory files this
      // leaves the packs without a document to start from.
      readPackaged: async () => undefined,
    });
  }, [platform]);
}

function KnowledgeCatalogue() {
  const { packs } = useServices();
  const empty = useEmptyPacks();
  const [strictAnchor, setStrict] = useState(false);
  useListenable(packs.knowledge);
  // Stands after the hooks, because React needs them to run in the same order on both paths.
  if (new URLSearchParams(pageAddress().search).has('empty'))
    return <KnowledgePage packs={empty} />;
  // The empty id added in front becomes an undefined anchor and is labelled "home"; `no.such.id`
  // shows what happens to an anchor that the document lacks, with and without `strictAnchor`.
  const ids = packs.knowledge.newest('en')?.chapters.flatMap(idsIn) ?? [];
  if (ids.length === 0) void packs.knowledge.load('en');
  return (
    <main className={styles.page}>
      <p>
        <a href="?empty">Without a document on the device</a>
      </p>
      <label>
        <input
          type="checkbox"
          checked={strictAnchor}
          onChange={(event) => setStrict(event.target.checked)}
        />
        strictAnchor
      </label>
      <ul className={styles.rows}>
        {['', ...ids, 'no.such.id'].map((id) => (
          <li key={id}>
            <button
              type="button"
              onClick={() => void openKnowledgeBasePage({ anchor: id || undefined, strictAnchor })}
            >
              {id || 'home'}
            </button>
          </li>
        ))}
      </ul>
    </main>
  );
}

export default {
  id: 'knowledge',
  title: 'Knowledge base',
  Component: KnowledgeCatalogue,
} satisfies CataloguePage;
