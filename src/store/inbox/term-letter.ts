import type { InboxMessage } from './inbox-message.ts';

interface SolarTermOfYear {
  /** The year that begins with the Beginning of Spring. */
  readonly solarYear: number;
  /** 1 to 24; 1 is the Beginning of Spring. */
  readonly number: number;
}

type TermLetterWords = Pick<InboxMessage, 'title' | 'body' | 'dateMs'>;

const termLetterId = ({ solarYear, number }: SolarTermOfYear): string =>
  `term:${solarYear}-${number}`;

/** The letter of a solar term that has begun, to be posted. */
export const termLetter = (term: SolarTermOfYear, words: TermLetterWords): InboxMessage => ({
  ...words,
  id: termLetterId(term),
  kind: 'term',
  deepLink: `tessavel://atlas/term/${term.number}?section=pentads`,
  important: false,
  read: false,
});

/** The number of the term that a letter is about. */
export function termNumberOf({ id, kind }: Pick<InboxMessage, 'id' | 'kind'>): number | undefined {
  const number = Number(/^term:.*-(\d{1,2})$/.exec(id)?.[1]);
  return kind === 'term' && number >= 1 && number <= 24 ? number : undefined;
}
