/*
 * Draws the first page of the knowledge base: title and introduction, then a row for each chapter,
 * then the footer if there is one. The document comes in whole through the props, and a tap on a
 * row passes the chapter's id to `open`. Nothing is loaded or kept here.
 */
import type { KbChapter, KbDocument } from '#backend/packs/knowledge-pack.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { KbPageScaffold } from './kb-page-scaffold.tsx';
import { KbHead, KbLabel, KbLead, KbListRow, KbNote, KbTitle } from './kb-parts.tsx';
import { useKbLanguage, useKbWays } from './kb-ways.ts';
import { chapterCountLabel, chapterSummary, splitTitle } from './kb-words.ts';
import styles from './knowledge.module.css';

interface KbHomeViewProps {
  readonly document: KbDocument;
  readonly hasNewer: boolean;
}

/** What the knowledge base holds, chapter by chapter. */
export function KbHomeView({ document, hasNewer }: KbHomeViewProps) {
  const text = useText();
  const type = useType();
  // Shown once to the eye and once to screen readers: the paragraph in the heading is
  // `aria-hidden`, and `SpokenStatus` gets the same words. It is rendered even without news, so
  // that words arriving later change a status already on the page.
  const news = hasNewer ? text('knowledgeUpdatedNextOpen') : undefined;
  return (
    <KbPageScaffold title={document.title} contentId="home">
      <FadeSlideIn>
        <KbHead>
          <KbTitle size={24}>{document.title}</KbTitle>
          <KbLead runs={document.intro} />
          {news && (
            <p className={styles.news} style={type.plain(11, { height: 1.4 })} aria-hidden="true">
              {news}
            </p>
          )}
        </KbHead>
      </FadeSlideIn>
      <SpokenStatus>{news}</SpokenStatus>
      <ul className={styles.list}>
        {document.chapters.map((chapter, place) => (
          <li key={chapter.id}>
            <FadeSlideIn index={place + 1}>
              <KbChapterRow chapter={chapter} />
            </FadeSlideIn>
          </li>
        ))}
      </ul>
      {document.footer && <KbNote size={12}>{document.footer}</KbNote>}
    </KbPageScaffold>
  );
}

/**
 * The count at the end is made from the app's texts, so it needs `text`; number, title and summary
 * are the document's own. Number and summary are left out if empty, and of the title only the
 * first part is shown.
 */
function KbChapterRow({ chapter }: { readonly chapter: KbChapter }) {
  const text = useText();
  const type = useType();
  const { open } = useKbWays();
  const summary = chapterSummary(chapter);
  return (
    <KbListRow
      size="large"
      trailing={chapterCountLabel(text, chapter)}
      testId={`kb-chapter-${chapter.id}`}
      onTap={() => open(chapter.id)}
    >
      {chapter.no && <KbLabel>{chapter.no}</KbLabel>}
      <span style={type.display(21, { height: 1.35, em: 0.06 })} {...useKbLanguage()}>
        {splitTitle(chapter.title)[0]}
      </span>
      {summary && <KbNote size={13.5}>{summary}</KbNote>}
    </KbListRow>
  );
}
