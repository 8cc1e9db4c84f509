import { Fragment, type ReactNode } from 'react';
import type { MessageArguments, MessageKey } from './text.ts';
import { useText } from './use-text.tsx';

/** The characters that stand in a text where a view puts a piece of its own. */
const marks = ['\u0000', '\u0001', '\u0002'] as const;
const markPattern = new RegExp(`([${marks.join('')}])`);

/** Cuts a text at its marks and puts the pieces there, the first at the first mark. */
export function withPieces(marked: string, pieces: readonly ReactNode[]): ReactNode {
  return marked.split(markPattern).map((part, index) => {
    const place = marks.indexOf(part as (typeof marks)[number]);
    return <Fragment key={index}>{place < 0 ? part : pieces[place]}</Fragment>;
  });
}

/** Where a message takes a text, a view may put a link or a text in a style of its own. */
type Drawn<Values> = {
  readonly [Name in keyof Values]: Values[Name] extends string ? ReactNode : Values[Name];
};

interface RichTextProps<Key extends MessageKey> {
  readonly message: Key;
  readonly values: Drawn<Exclude<MessageArguments[Key], undefined>>;
}

/** A sentence with links or styled words, wherever the language has their place. */
export function RichText<Key extends MessageKey>({ message, values }: RichTextProps<Key>) {
  const text = useText() as unknown as (key: string, values: object) => string;
  const pieces: ReactNode[] = [];
  const plain = Object.entries(values).map(([name, value]) => {
    if (typeof value === 'string' || typeof value === 'number') return [name, value];
    pieces.push(value as ReactNode);
    return [name, marks[pieces.length - 1]];
  });
  return withPieces(text(message, Object.fromEntries(plain)), pieces);
}
