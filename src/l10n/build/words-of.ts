import { nayinNames } from '#calendar/sexagenary.ts';
import type { LocaleName } from '../locales.ts';
import { convertHanScript } from '../names/han-script.ts';
import { italianPlaceName } from '../names/places.ts';
import ar from '../words/languages/ar.ts';
import de from '../words/languages/de.ts';
import en from '../words/languages/en.ts';
import es from '../words/languages/es.ts';
import fr from '../words/languages/fr.ts';
import hi from '../words/languages/hi.ts';
import id from '../words/languages/id.ts';
import it from '../words/languages/it.ts';
import ja from '../words/languages/ja.ts';
import ko from '../words/languages/ko.ts';
import nl from '../words/languages/nl.ts';
import pt from '../words/languages/pt.ts';
import ru from '../words/languages/ru.ts';
import th from '../words/languages/th.ts';
import tr from '../words/languages/tr.ts';
import vi from '../words/languages/vi.ts';
import type { LanguageWords, Named, Words } from '../words/words.ts';
import { indonesianZoneNames, zoneNameTable } from '../words/zone-name-table.ts';
import {
  arZoneNames,
  hiZoneNames,
  jaZoneNames,
  ruZoneNames,
  thZoneNames,
} from '../words/zone-names.data.ts';

const zonesNamed = (name: (english: string) => string): Named =>
  Object.fromEntries(zoneNameTable.map(({ id: zone, english }) => [zone, name(english)]));

const english: Words = { ...en, zones: zonesNamed((name) => name) };

/** Simplified Chinese: every name stands for itself. */
const simplified: Words = {
  animals: {},
  nayin: {},
  nineStars: {},
  pentads: {},
  pentadOrdinals: ['初候', '二候', '三候'],
  scenes: {},
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.simplified])),
};

const inTraditional = (names: Iterable<string>): Named =>
  Object.fromEntries([...names].map((name) => [name, convertHanScript('zhHant', name)]));

const starNames = Object.keys(en.nineStars);

const traditional: Words = {
  animals: { ...inTraditional(Object.keys(en.animals)), 龙: '龍', 马: '馬', 鸡: '雞', 猪: '豬' },
  nayin: inTraditional(nayinNames),
  nineStars: inTraditional([...starNames, ...starNames.map((name) => name.slice(0, 2))]),
  pentads: inTraditional(Object.keys(en.pentads)),
  pentadOrdinals: simplified.pentadOrdinals,
  scenes: { 出游: '出遊', 亲子: '親子', 沟通: '溝通', 学习: '學習', 创作: '創作', 复盘: '復盤' },
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.traditional])),
};

const hongKong: Words = {
  ...traditional,
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.hongKong])),
};

/** English wherever the language has no name of its own yet. */
function overEnglish(words: LanguageWords): Words {
  const groups = Object.entries(english).map(([group, names]) => {
    const own = words[group as keyof Words];
    return [group, Array.isArray(names) ? (own ?? names) : { ...names, ...own }];
  });
  return Object.fromEntries(groups) as unknown as Words;
}

const sets: Readonly<Record<LocaleName, Words>> = {
  ar: overEnglish({ ...ar, zones: arZoneNames }),
  de: overEnglish(de),
  en: english,
  es: overEnglish(es),
  fr: overEnglish(fr),
  hi: overEnglish({ ...hi, zones: hiZoneNames }),
  id: overEnglish({ ...id, zones: indonesianZoneNames }),
  it: overEnglish({ ...it, zones: zonesNamed(italianPlaceName) }),
  ja: overEnglish({
    ...ja,
    nayin: Object.fromEntries(nayinNames.map((name) => [name, name])),
    zones: jaZoneNames,
  }),
  ko: overEnglish(ko),
  nl: overEnglish(nl),
  pt_BR: overEnglish(pt),
  pt: overEnglish(pt),
  ru: overEnglish({ ...ru, zones: ruZoneNames }),
  th: overEnglish({ ...th, zones: thZoneNames }),
  tr: overEnglish(tr),
  vi: overEnglish(vi),
  zh_Hant: traditional,
  zh_Hant_HK: hongKong,
  zh: simplified,
};

export const wordsOf = (localeName: LocaleName): Words => sets[localeName];
