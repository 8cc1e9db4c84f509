import type { Rolldown } from 'vite';
import { appLanguageTagForCode } from '../../../l10n/app-language.ts';
import { type LocaleName, localeNames } from '../../../l10n/locales.ts';

type Readers = readonly LocaleName[];

/** The packages whose letters the others can do without. */
const readersOfLetters: readonly (readonly [RegExp, Readers])[] = [
  [/\/noto-sans-arabic\//, ['ar']],
  [/\/noto-sans-devanagari\//, ['hi']],
  [/\/noto-sans-kr\//, ['ko']],
  [/\/noto-sans-thai\//, ['th']],
  [/\/lxgw-wenkai-webfont\//, ['zh', 'zh_Hant', 'zh_Hant_HK', 'ja']],
];

/** The old text of the I Ching stands beside every translation. */
const oldLines = 'lines-zh_Hant.json';

/** A language's file has its name: "lines-pt_BR.json" as texts, "atlas/v1/pt-BR.json" as a pack. */
function languageReaders(source: string): Readers {
  const [, textsOf] = /^\w+-(\w+)\.json$/.exec(source) ?? [];
  const [, packOf] = /^assets\/packs\/\w+\/\w+\/([\w-]+)\.json$/.exec(source) ?? [];
  return localeNames.filter(
    (name) => name === textsOf || (packOf && appLanguageTagForCode(name) === packOf),
  );
}

function readersOf(source: string): Readers {
  const [, ofLetters] = readersOfLetters.find(([letters]) => letters.test(source)) ?? [];
  if (ofLetters) return ofLetters;
  const readers = languageReaders(source);
  // Where a language lacks something, English or Simplified Chinese stands in.
  const isForAll =
    readers.length === 0 || readers.includes('en') || readers.includes('zh') || source === oldLines;
  return isForAll ? localeNames : readers;
}

/** Those who need a file of the build. One that several sources share belongs to the readers of each. */
export function readersOfFile(file: Rolldown.OutputAsset | Rolldown.OutputChunk): Readers {
  if (file.type === 'chunk') return localeNames;
  const { originalFileNames, names } = file;
  const sources = originalFileNames.length > 0 ? originalFileNames : names;
  const readers = new Set(sources.flatMap(readersOf));
  return readers.size > 0 ? [...readers] : localeNames;
}
