import type { ContentLanguage } from '../content-language.ts';
import { placeholderWords } from './placeholder-words.data.ts';

interface Filling {
  readonly companion: string;
  readonly child: string;
  readonly place: string;
  /** A name that the user typed, which takes no article and no ending of ours. */
  readonly companionNamed: boolean;
  readonly placeNamed: boolean;
}

const presets = ['家人', '朋友', '同事', '两人'];

function fillingFor(
  language: ContentLanguage,
  companion: string | undefined,
  place: string | undefined,
): Filling {
  const row = placeholderWords[language === 'zhHant' ? 'zh' : language];
  const typed = companion?.trim() ?? '';
  // An example sign says it more old-fashioned.
  const preset = presets.indexOf(typed === '友人' && language !== 'zh' ? '朋友' : typed);
  const companionNamed = typed !== '' && typed !== '一人' && preset < 0;
  const placeName = place?.trim() ?? '';
  return {
    companion: companionNamed ? typed : row[preset < 0 ? 4 : preset]!,
    child: companionNamed ? typed : row[5],
    place: placeName || row[6],
    companionNamed,
    placeNamed: placeName !== '',
  };
}

/** Puts a word in as it is: a name may hold "$&" or braces of its own. */
const placeWords = (text: string, words: Readonly<Record<string, string>>): string =>
  text.replace(/\{(companion|child|place)\}/g, (_, key: string) => words[key]!);

function fillGerman(text: string, filling: Filling): string {
  const { child, companionNamed } = filling;
  const genitive = companionNamed ? child + (/[sßxz]$/i.test(child) ? "'" : 's') : 'des Kindes';
  const dative = companionNamed ? child : 'dem Kind';
  // One pass, so that a name is never read as a placeholder or an ending.
  const filled = text.replace(
    /(?<![\p{L}\p{M}])(mit|von|bei|vor|zu|hinter)\s+\{child\}(?!s)|\{child\}s|\{(companion|child|place)\}/giu,
    (match, preposition: string | undefined, key: 'companion' | 'child' | 'place' | undefined) => {
      if (preposition) return `${preposition} ${dative}`;
      return key ? filling[key] : match.endsWith('s') ? genitive : match;
    },
  );
  const startsWithArticle = !companionNamed && /^(das|dem|des|der)(?![\p{L}\p{M}])/u.test(filled);
  return startsWithArticle ? filled.charAt(0).toUpperCase() + filled.slice(1) : filled;
}

/** Preposition and article become one word: "de" and "a" are "da". */
const contractions: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  de: { a: 'da', o: 'do', as: 'das', os: 'dos' },
  em: { a: 'na', o: 'no', as: 'nas', os: 'nos' },
  a: { a: 'à', o: 'ao', as: 'às', os: 'aos' },
  por: { a: 'pela', o: 'pelo', as: 'pelas', os: 'pelos' },
};

function contracted(preposition: string, word: string): string {
  const [article = '', ...rest] = word.split(' ');
  const one = contractions[preposition.toLowerCase()]?.[article];
  if (!one) return `${preposition} ${word}`;
  const capital = preposition.charAt(0) !== preposition.charAt(0).toLowerCase();
  return [capital ? one.charAt(0).toUpperCase() + one.slice(1) : one, ...rest].join(' ');
}

function fillPortuguese(text: string, filling: Filling): string {
  const named = {
    companion: filling.companionNamed,
    child: filling.companionNamed,
    place: filling.placeNamed,
  };
  return text.replace(
    /(?:(?<![\p{L}\p{M}])(de|em|a|por) )?\{(companion|child|place)\}/giu,
    (_, preposition: string | undefined, key: 'companion' | 'child' | 'place') => {
      const word = filling[key];
      if (!preposition) return word;
      return named[key] ? `${preposition} ${word}` : contracted(preposition, word);
    },
  );
}

const isolated = (word: string): string => `\u2068${word}\u2069`;

/** Writes companions, child and place into an action's text, as the language's grammar has it. */
export function fillActionPlaceholders(
  language: ContentLanguage,
  actionText: string,
  companion?: string,
  place?: string,
): string {
  // Translators begin a sentence with {Child}, too.
  const text = actionText.replace(/\{(companion|child|place)\}/gi, (name) => name.toLowerCase());
  const filling = fillingFor(language, companion, place);
  if (language === 'de') return fillGerman(text, filling);
  if (language === 'ptBr') return fillPortuguese(text, filling);
  const write = language === 'ar' ? isolated : (word: string) => word;
  return placeWords(text, {
    companion: write(filling.companion),
    child: write(filling.child),
    place: write(filling.place),
  });
}
