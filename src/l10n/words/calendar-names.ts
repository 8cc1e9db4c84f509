import {
  branches,
  type SexagenaryPair,
  type Stem,
  stems,
  zodiacAnimals,
} from '#calendar/sexagenary.ts';
import { type AppLanguage, appLanguageForLocale, type SpokenLanguage } from '../app-language.ts';
import { readsHan } from '../language-traits.ts';
import type { Text } from '../text.ts';

/** The language that a set of texts is written in. */
export const languageOfText = (text: Text): SpokenLanguage => appLanguageForLocale(text.localeName);

/** Names that a language doesn't know come back as they are. */
export function localizedNayinName(text: Text, name: string): string {
  const known = name === '佛灯火' ? '覆灯火' : name;
  return text.words.nayin[known] ?? name;
}

export const localizedZodiacAnimal = (text: Text, animal: string): string =>
  text.words.animals[animal] ?? animal;

/** What somebody born in such a year is: a Rabbit, tuổi Mão. */
export const yearAnimalName = (text: Text, animal: string): string =>
  text.words.yearAnimals[animal] ?? localizedZodiacAnimal(text, animal);

/** Readers of Japanese know only the animal of the solar year. */
export const knowsLunarAnimals = (text: Text): boolean => languageOfText(text) !== 'ja';

/** What a day clashes with: an animal, and in Japanese almanacs its branch. */
export const clashName = (
  text: Text,
  { branch, animal }: { readonly branch: string; readonly animal: string },
): string => (languageOfText(text) === 'ja' ? branch : localizedZodiacAnimal(text, animal));

/** Takes the full name of a star, 一白水星, or its short one, 一白. */
export function localizedNineStarLabel(text: Text, name: string): string {
  const labels = text.words.nineStars;
  const fullName = Object.keys(labels).find((key) => name.length === 2 && key.startsWith(name));
  return labels[name] ?? labels[fullName ?? ''] ?? name;
}

const stemNames: readonly string[] = stems;
const branchNames: readonly string[] = branches;

interface Readings {
  readonly stems: readonly string[];
  readonly branches: readonly string[];
  /** Between the two, where they are words of their own. */
  readonly between?: string;
}

// biome-ignore format: in the order of the stems and branches
const pinyin: Readings = {
  stems: ['Jiǎ', 'Yǐ', 'Bǐng', 'Dīng', 'Wù', 'Jǐ', 'Gēng', 'Xīn', 'Rén', 'Guǐ'],
  branches: ['zǐ', 'chǒu', 'yín', 'mǎo', 'chén', 'sì', 'wǔ', 'wèi', 'shēn', 'yǒu', 'xū', 'hài'],
};

// biome-ignore format: in the order of the stems and branches
const kana: Readings = {
  stems: ['きのえ', 'きのと', 'ひのえ', 'ひのと', 'つちのえ', 'つちのと', 'かのえ', 'かのと', 'みずのえ', 'みずのと'],
  branches: ['ね', 'うし', 'とら', 'う', 'たつ', 'み', 'うま', 'ひつじ', 'さる', 'とり', 'いぬ', 'い'],
};

// biome-ignore format: in the order of the stems and branches
const hangul: Readings = {
  stems: ['갑', '을', '병', '정', '무', '기', '경', '신', '임', '계'],
  branches: ['자', '축', '인', '묘', '진', '사', '오', '미', '신', '유', '술', '해'],
};

// biome-ignore format: in the order of the stems and branches
const vietnamese: Readings = {
  stems: ['Giáp', 'Ất', 'Bính', 'Đinh', 'Mậu', 'Kỷ', 'Canh', 'Tân', 'Nhâm', 'Quý'],
  branches: ['Tý', 'Sửu', 'Dần', 'Mão', 'Thìn', 'Tỵ', 'Ngọ', 'Mùi', 'Thân', 'Dậu', 'Tuất', 'Hợi'],
  between: '\u00a0',
};

/** Only in pairs: a branch alone is an animal to readers of Thai. */
// biome-ignore format: in the order of the stems and branches
const thai: Readings = {
  stems: ['เจี่ย', 'อี่', 'ปิ่ง', 'ติง', 'อู้', 'จี่', 'เกิง', 'ซิน', 'เหริน', 'กุ่ย'],
  branches: ['จื่อ', 'โฉ่ว', 'อิ๋น', 'เหม่า', 'เฉิน', 'ซื่อ', 'อู่', 'เว่ย', 'เซิน', 'โหย่ว', 'ซวี', 'ไฮ่'],
};

const ownReadings: Partial<Record<AppLanguage, Readings>> = {
  ja: kana,
  ko: hangul,
  vi: vietnamese,
};

/** Chinese readers need none. */
function readingsIn(language: AppLanguage): Readings | undefined {
  if (language === 'th') return thai;
  return ownReadings[language] ?? (readsHan(language) ? undefined : pinyin);
}

/** How a pair of stem and branch is read: 甲子 is Jiǎzǐ in English and きのえね in Japanese. */
export function stemBranchLabel(language: AppLanguage, stem: string, branch: string): string {
  const reading = readingsIn(language);
  const stemSound = reading?.stems[stemNames.indexOf(stem)];
  const branchSound = reading?.branches[branchNames.indexOf(branch)];
  if (!stemSound || !branchSound) return stem + branch;
  return [stemSound, branchSound].join(reading.between ?? '');
}

/** 甲子; whoever doesn't know the characters reads their sound, Jiǎzǐ or Giáp Tý. */
export function pillarName(text: Text, { name }: Pick<SexagenaryPair, 'name'>): string {
  const language = languageOfText(text);
  return readsHan(language) ? name : stemBranchLabel(language, name.charAt(0), name.charAt(1));
}

/** The same of a stem alone. */
export function stemName(text: Text, stem: Stem): string {
  const language = languageOfText(text);
  return readsHan(language) ? stem : readingsIn(language)!.stems[stems.indexOf(stem)]!;
}

// biome-ignore format: in the order of the branches
const branchKeys =
  ['zi', 'chou', 'yin', 'mao', 'chen', 'si', 'wu', 'wei', 'shen', 'you', 'xu', 'hai'] as const;

/** The double-hour of a branch, counted from 子 = 0. */
export const doubleHourOfBranch = (text: Text, branchIndex: number): string =>
  text('doubleHourName', { branch: branchKeys[branchIndex]! });

// biome-ignore format: in the order of the branches
const englishAnimals = ['Rat', 'Ox', 'Tiger', 'Rabbit', 'Dragon', 'Snake', 'Horse', 'Goat',
  'Monkey', 'Rooster', 'Dog', 'Boar'];

/** A double-hour as it is stamped: 子, or Tý; English readers know it by its animal. */
export function hourBranchLabel(language: AppLanguage, hour: string): string {
  if (readsHan(language)) return hour;
  const names = language === 'en' ? englishAnimals : ownReadings[language]?.branches;
  return names?.[branchNames.indexOf(hour.charAt(0))] ?? hour;
}

/** The branch of a double-hour between other words: 子, Tý, ชวด, Ratte. */
export function hourBranchInText(text: Text, branchIndex: number): string {
  const language = languageOfText(text);
  return readsHan(language) || ownReadings[language]
    ? hourBranchLabel(language, branches[branchIndex]!)
    : yearAnimalName(text, zodiacAnimals[branchIndex]!);
}

/** Says a double-hour that is known by its Chinese name, 子时. */
export function localizedDoubleHourName(text: Text, name: string): string {
  const language = languageOfText(text);
  if (language === 'zhHans' || name === '') return name;
  if (language === 'zhHant') return name.replace(/时$/, '時');
  const branchIndex = branchNames.indexOf(name.charAt(0));
  return branchIndex < 0 ? name : doubleHourOfBranch(text, branchIndex);
}

const moonPhaseKeys: Readonly<Record<string, string>> = {
  朔月: 'new',
  新月: 'new',
  娥眉月: 'waxingCrescent',
  蛾眉月: 'waxingCrescent',
  上弦月: 'firstQuarter',
  上弦: 'firstQuarter',
  盈凸月: 'waxingGibbous',
  望月: 'full',
  满月: 'full',
  虧凸月: 'waningGibbous',
  亏凸月: 'waningGibbous',
  下弦月: 'lastQuarter',
  下弦: 'lastQuarter',
  殘月: 'waningCrescent',
  残月: 'waningCrescent',
};

/** "Full moon", 满月, for the calendar's 望月. */
export const localizedMoonPhase = (text: Text, name: string): string =>
  text('moonPhaseName', { phase: moonPhaseKeys[name] ?? 'waxingGibbous' });
