import { useEffect } from 'react';
import { useServices } from '#services/use-services.ts';
import type { Citation, MessageView } from '#store/confidant/message-view.ts';

/** Where the old text stands that an answer points at. */
export const citedAnchor = ({ hexagram, line }: Citation): string =>
  `zhouyi.hex.${hexagram}${line === undefined ? '' : `.yao.${line}`}`;

const bookOf = (anchor: string): string => anchor.split('.', 1)[0]!;

const citedLines = ({ citations }: MessageView): readonly string[] =>
  citations
    .filter(({ kind, line }) => kind === 'line' && line !== undefined)
    .map((citation) => citedAnchor(citation));

/** Marks the books that answers quote from, and has at hand what the latest one quotes. */
export function useCitedLines(messages: readonly MessageView[]): void {
  const { classics } = useServices();
  const books = new Set(messages.flatMap(citedLines).map(bookOf));
  const latest = messages.findLast(({ role }) => role === 'assistant');
  const cited = [...books].join(' ');
  const wanted = latest ? citedLines(latest).join(' ') : '';
  useEffect(() => {
    for (const book of cited.split(' ').filter(Boolean)) void classics.markCitedBook(book);
  }, [classics, cited]);
  useEffect(() => {
    for (const anchor of wanted.split(' ').filter(Boolean))
      void classics.prefetchCitedChapter(anchor);
  }, [classics, wanted]);
}
