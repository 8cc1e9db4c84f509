import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { catalogue } from '../../src/l10n/build/catalogue.ts';
import { messageRooms } from '../../src/l10n/build/message-rooms.ts';
import {
  givenTexts,
  type TextTree,
  textsByPath,
  textsFolder,
  textsOver,
} from '../../src/l10n/build/text-folders.ts';
import { isShownNowhere, messageAreas, placeOf } from './message-places.ts';
import { gapsIn, type TextKind, textKinds } from './text-kinds.ts';

type Leaf = string | readonly string[];

/** A text that is to be written, with what it says in English and Chinese. */
type Gap = Readonly<Record<string, Leaf>>;

/** By kind and id; whoever fills it in may leave out all but the new text. */
type FileToFill = Readonly<Record<string, Readonly<Record<string, Gap | Leaf>>>>;

/** What the language has already of the same area, to go on in the same tone. */
const models = 'already written';
const mostModels = 20;

const emptyLike = (text: Leaf): Leaf => (typeof text === 'string' ? '' : text.map(() => ''));

/** An area is a file of the catalogue or a kind of texts, which may be a folder: "knowledge". */
const isIn = (area: string, kind: TextKind): boolean =>
  kind.name === area || kind.name.startsWith(`${area}/`);

/** The old books are long; they come only when they are asked for. */
const isUsual = ({ name }: TextKind): boolean =>
  !name.startsWith('classics/') || name === 'classics/about';

/** In the order of the catalogue, what no screen shows last. */
const inOrder = (keys: readonly string[]): string[] =>
  keys.toSorted((a, b) => Number(isShownNowhere(a)) - Number(isShownNowhere(b)));

/** What a translator has to know of a message, besides its words. */
function contextOf(key: string): Gap {
  const { heading, screens } = placeOf(key);
  const { note, room } = catalogue[key]!;
  const { place, widthPx, letterPx } = messageRooms[room ?? 'dock'];
  return {
    ...(heading && { heading }),
    screens: isShownNowhere(key) ? 'shown nowhere: write it last, if at all' : screens.slice(0, 4),
    ...(note && { note }),
    ...(room && { room: `${place}: ${widthPx} px in letters of ${letterPx}` }),
  };
}

/** Everything that a language lacks in the areas, or in all, ready to be filled in. */
export function fileToFill(language: string, areas: readonly string[] = []): string {
  const isKnown = (area: string) =>
    textKinds.some((kind) => isIn(area, kind)) || messageAreas.has(area);
  const unknown = areas.find((area) => !isKnown(area));
  if (unknown !== undefined) throw new Error(`No texts are called "${unknown}"`);

  const file = textKinds.flatMap((kind) => {
    const isWhole = areas.length === 0 ? isUsual(kind) : areas.some((area) => isIn(area, kind));
    const isMessages = kind.name === 'messages';
    if (!isWhole && !isMessages) return [];
    const isWanted = (id: string) => isWhole || areas.includes(placeOf(id).area);
    const { missing, english, chinese } = gapsIn(language, kind);
    const wanted = missing.filter(isWanted);
    if (wanted.length === 0) return [];
    const sourcesOf = (id: string): Gap => {
      const [en, zh] = [english.get(id), chinese.get(id)];
      return { ...(en && { en }), ...(zh && { 'zh-Hans': zh }) };
    };
    const gaps = (isMessages ? inOrder(wanted) : wanted).map((id) => {
      const own = emptyLike(english.get(id) ?? chinese.get(id) ?? '');
      return [id, { ...(isMessages && contextOf(id)), ...sourcesOf(id), [language]: own }];
    });
    const written = [...textsByPath(givenTexts(language, kind.name))]
      .filter(([id]) => isWanted(id))
      .slice(0, mostModels)
      .map(([id, text]) => [id, { ...sourcesOf(id), [language]: text }]);
    return [
      ...(written.length > 0 ? [[`${kind.name}, ${models}`, Object.fromEntries(written)]] : []),
      [kind.name, Object.fromEntries(gaps)],
    ];
  });
  return JSON.stringify(Object.fromEntries(file), null, 2);
}

/** { "11": { "advice": text } } for "11.advice". */
const treeOf = (id: string, text: Leaf): TextTree =>
  id
    .split('.')
    .toReversed()
    .reduce<Leaf | TextTree>((inner, part) => ({ [part]: inner }), text) as TextTree;

const isLeaf = (value: Gap | Leaf): value is Leaf =>
  typeof value === 'string' || Array.isArray(value);

const isWritten = (text: Leaf | undefined): text is Leaf =>
  text !== undefined && [text].flat().every((each) => each.trim() !== '');

/** Puts what has been filled in where it belongs, and says how much that was. */
export function takeFilledFile(language: string, path: string): string {
  const file: FileToFill = JSON.parse(readFileSync(path, 'utf8'));
  const toTake = Object.entries(file).filter(([kind]) => !kind.endsWith(models));
  const counts = toTake.map(([kind, gaps]) => {
    const written = Object.entries(gaps).flatMap(([id, gap]) => {
      const text = isLeaf(gap) ? gap : gap[language];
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
