/*
 * Takes apart and sums up the words of a knowledge document for display, without keeping any
 * state. The two splitters give a head and a tail, with undefined for a tail that is missing or
 * blank, and `chapterSummary` builds on the first of them.
 */
import type { KbChapter, KbParagraph } from '#backend/packs/knowledge-pack.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';

type Split = readonly [head: string, tail: string | undefined];

/** "The idea: a mirror" is a title with a subtitle. */
export function splitTitle(title: string): Split {
  const colon = title.search(/[：:]/);
  // A colon at the very front would leave no head, so such a title stays whole, as does one
  // without a colon, where the search gives -1.
  if (colon <= 0) return [title, undefined];
  return [title.slice(0, colon).trim(), title.slice(colon + 1).trim() || undefined];
}

/** A headword may have another name behind it: "Line（爻）". */
export function splitParenthetical(headword: string): Split {
  const start = headword.indexOf('（');
  // Only full-width brackets that close at the very end count. "Line（爻）" has its bracket at 4,
  // which gives "Line" and "爻".
  if (start <= 0 || !headword.endsWith('）')) return [headword, undefined];
  return [headword.slice(0, start).trim(), headword.slice(start + 1, -1).trim() || undefined];
}

const runsPlainText = (runs: KbParagraph): string => runs.map(({ t }) => t).join('');

/** What the list of chapters says of one. */
export function chapterSummary(chapter: KbChapter): string | undefined {
  // The subtitle goes first, then the first sentence of the intro, then, for a glossary, the
  // titles of its groups.
  const [, tail] = splitTitle(chapter.title);
  if (tail) return tail;
  const intro = runsPlainText(chapter.intro ?? []).trim();
  if (intro) {
    // An intro without this full stop, such as one in English, is given whole.
    const stop = intro.indexOf('。');
    return stop > 0 ? intro.slice(0, stop + 1) : intro;
  }
  if (chapter.kind !== 'glossary') return undefined;
  return chapter.groups.map(({ title }) => title).join(pointBetween) || undefined;
}

export function chapterCountLabel(text: Text, chapter: KbChapter): string {
  switch (chapter.kind) {
    case 'prose':
      return text('knowledgeEssayCount', { count: chapter.items.length });
    case 'methods':
      return text('knowledgeMethodCount', { count: chapter.items.length });
    case 'glossary':
      // Counts terms, not groups: groups of 3 and 4 terms make 7.
      return text('knowledgeEntryCount', {
        count: chapter.groups.reduce((sum, { terms }) => sum + terms.length, 0),
      });
    case 'faq':
      return text('knowledgeQuestionCount', { count: chapter.items.length });
  }
}
