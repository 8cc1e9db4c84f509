import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import {
  givenTexts,
  type TextTree,
  textsFolder,
  textsOver,
} from '../../src/l10n/build/text-folders.ts';
import { gapsIn, textKinds } from './text-kinds.ts';

type Leaf = string | readonly string[];

/** A text that is to be written, with what it says in English and Chinese. */
type Gap = Readonly<Record<string, Leaf>>;

/** By kind and id. */
type FileToFill = Readonly<Record<string, Readonly<Record<string, Gap>>>>;

const emptyLike = (text: Leaf): Leaf => (typeof text === 'string' ? '' : text.map(() => ''));

/** Everything that a language lacks, ready to be filled in. */
export function fileToFill(language: string): string {
  const file: FileToFill = Object.fromEntries(
    textKinds.flatMap((kind) => {
      const { missing, english, chinese } = gapsIn(language, kind);
      const gaps = missing.map((id) => {
        const [en, zh] = [english.get(id), chinese.get(id)];
        const own = emptyLike(en ?? zh ?? '');
        return [id, { ...(en && { en }), ...(zh && { 'zh-Hans': zh }), [language]: own }];
      });
      return gaps.length === 0 ? [] : [[kind.name, Object.fromEntries(gaps)]];
    }),
  );
  return JSON.stringify(file, null, 2);
}

/** { "11": { "advice": text } } for "11.advice". */
const treeOf = (id: string, text: Leaf): TextTree =>
  id
    .split('.')
    .toReversed()
    .reduce<Leaf | TextTree>((inner, part) => ({ [part]: inner }), text) as TextTree;

const isWritten = (text: Leaf | undefined): text is Leaf =>
  text !== undefined && [text].flat().every((each) => each.trim() !== '');

/** Puts what has been filled in where it belongs, and says how much that was. */
export function takeFilledFile(language: string, path: string): string {
  const file: FileToFill = JSON.parse(readFileSync(path, 'utf8'));
  const counts = Object.entries(file).map(([kind, gaps]) => {
    const written = Object.entries(gaps).flatMap(([id, gap]) => {
      const text = gap[language];
      return isWritten(text) ? [treeOf(id, text)] : [];
    });
    const texts = written.reduce((all, tree) => textsOver(tree, all), givenTexts(language, kind));
    const target = join(textsFolder, language, `${kind}.json`);
    mkdirSync(dirname(target), { recursive: true });
    if (written.length > 0) writeFileSync(target, `${JSON.stringify(texts, null, 2)}\n`);
    return `${kind}: ${written.length} of ${Object.keys(gaps).length}`;
  });
  return counts.join('\n');
}
