/**
 * One message of the catalogue. The texts put arguments in braces and choose a form by a count or
 * a case by a value: `{count, plural, one{1 card} other{{count} cards}}` and
 * `{season, select, winter{Winter} other{}}`. Languages without a text here have it in their file
 * under `translations/`.
 */
export interface Message {
  readonly args?: Readonly<Record<string, 'int' | 'text'>>;
  readonly en: string;
  readonly zh: string;
}

export type Messages = Readonly<Record<string, Message>>;
