import { type LocaleName, languageTagOf } from './locales.ts';
import {
  formatMessage,
  type MessagePart,
  type MessageValue,
  type PluralForm,
  parseMessage,
} from './message-format.ts';
import type { FixedMessageKey, MessageArguments, MessageKey } from './message-types.ts';
import type { Words } from './words/words.ts';

export type { FixedMessageKey, MessageArguments, MessageKey } from './message-types.ts';

type AllOf<Union> = (Union extends unknown ? (value: Union) => void : never) extends (
  value: infer All,
) => void
  ? All
  : never;

type ValuesFor<Key extends MessageKey> = [Key] extends [FixedMessageKey]
  ? []
  : [values: AllOf<Exclude<MessageArguments[Key], undefined>>];

/** What a hexagram says to readers of a language. */
export interface HexagramTexts {
  /** Missing where readers see the Chinese name itself. */
  readonly name?: string;
  readonly image: string;
  readonly advice: string;
  readonly overview: string;
}

/** Answers every message of the catalogue in one language: `text('meCardsCast', { count: 2 })`. */
export interface Text {
  <Key extends MessageKey>(key: Key, ...values: ValuesFor<Key>): string;
  readonly localeName: LocaleName;
  readonly words: Words;
  /** Under their numbers, 1 to 64. */
  readonly hexagrams: Readonly<Record<number, HexagramTexts>>;
}

/** The file of a locale: its own messages, and the English ones that stand in for what it lacks. */
export interface LocaleFile {
  readonly own: Readonly<Record<string, string>>;
  readonly english: Readonly<Record<string, string>>;
  readonly words: Words;
  readonly hexagrams: Text['hexagrams'];
}

function pluralRules(languageTag: string): (count: number) => PluralForm {
  const rules = new Intl.PluralRules(languageTag);
  return (count) => rules.select(count);
}

export function createText(localeName: LocaleName, file: LocaleFile): Text {
  const ownRules = pluralRules(languageTagOf(localeName));
  const englishRules = pluralRules('en');
  const parsed = new Map<string, readonly MessagePart[]>();

  const text = (key: string, values?: Readonly<Record<string, MessageValue>>): string => {
    const own = file.own[key];
    const source = own ?? file.english[key] ?? key;
    if (values === undefined) return source;
    let parts = parsed.get(key);
    if (parts === undefined) {
      parts = parseMessage(source);
      parsed.set(key, parts);
    }
    return formatMessage(parts, values, own === undefined ? englishRules : ownRules);
  };
  const { words, hexagrams } = file;
  return Object.assign(text, { localeName, words, hexagrams }) as Text;
}
