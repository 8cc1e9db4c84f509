import type { MessageRoom } from './build/message-rooms.ts';

/**
 * One message of the catalogue. The texts put arguments in braces and choose a form by a count or
 * a case by a value: `{count, plural, one{1 card} other{{count} cards}}` and
 * `{season, select, winter{Winter} other{}}`. The other languages have theirs in the
 * `messages.json` of their folder in `texts/`; what is missing there is borrowed, and
 * `npm run texts -- --gaps` lists it.
 */
export interface Message {
  readonly args?: Readonly<Record<string, 'int' | 'text'>>;
  readonly en: string;
  readonly zh: string;
  /** For whoever translates: a button, a title or only spoken; a verb or a noun. */
  readonly note?: string;
  /** Where space is short, the place it has to fit. */
  readonly room?: MessageRoom;
}

export type Messages = Readonly<Record<string, Message>>;
