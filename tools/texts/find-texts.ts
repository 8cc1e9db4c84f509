import { readdirSync } from 'node:fs';
import {
  givenTexts,
  type TextTree,
  textsByPath,
  textsFolder,
} from '../../src/l10n/build/text-folders.ts';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { catalogueFileOf, isShownNowhere } from './message-places.ts';
import { type TextKind, textKinds } from './text-kinds.ts';

export interface FoundText {
  /** From the project's folder. */
  readonly file: string;
  readonly text: string;
}

/** One text, in the languages in which it holds the words. */
export interface Finding {
  readonly kind: string;
  readonly id: string;
  readonly found: readonly FoundText[];
}

const otherFolders = readdirSync(textsFolder).filter(
  (folder) => folder !== 'en' && folder !== 'zh-Hans',
);

/** English and Chinese stand in several places. */
function sourceFile({ name }: TextKind, folder: string, id: string): string {
  if (name === 'messages') return catalogueFileOf(id);
  const isGiven = textsByPath(givenTexts(folder, name)).has(id);
  return isGiven ? `texts/${folder}/${name}.json` : 'src/signs/tables/hexagrams.data.ts';
}

function findIn(kind: TextKind, holds: (text: string) => boolean): readonly Finding[] {
  const found = new Map<string, FoundText[]>();
  const look = (tree: TextTree, fileOf: (id: string) => string) => {
    for (const [id, texts] of textsByPath(tree))
      for (const text of [texts].flat().filter(holds))
        found.set(id, [...(found.get(id) ?? []), { file: fileOf(id), text }]);
  };
  look(kind.english, (id) => sourceFile(kind, 'en', id));
  look(kind.chinese, (id) => sourceFile(kind, 'zh-Hans', id));
  for (const folder of otherFolders)
    look(givenTexts(folder, kind.name), () => `texts/${folder}/${kind.name}.json`);
  return [...found].map(([id, texts]) => ({ kind: kind.name, id, found: texts }));
}

/** First what is closest to the words: messages before longer texts, and last what no screen shows. */
const rankOf = ({ kind, id }: Finding): number =>
  kind === 'messages' ? (isShownNowhere(id) ? 2 : 0) : 1;
const lengthOf = ({ found }: Finding): number => Math.min(...found.map(({ text }) => text.length));

/** The texts of any kind that hold all the words in one of their languages. */
export function findTexts(words: readonly string[]): readonly Finding[] {
  const wanted = words.map((word) => word.toLowerCase());
  const hasAll = (text: string) => wanted.every((word) => text.toLowerCase().includes(word));
  // Most of the Traditional Chinese stands nowhere: it is made from the Simplified.
  const holds = (text: string) => hasAll(text) || hasAll(traditionalOf(text));
  return textKinds
    .flatMap((kind) => findIn(kind, holds))
    .toSorted((a, b) => rankOf(a) - rankOf(b) || lengthOf(a) - lengthOf(b));
}
