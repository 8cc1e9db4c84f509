/*
 * Turns a sign into the finished words of both sides of a card; nothing is measured here.
 * frontWords and backWords read the language from `text`, so words and language can't disagree.
 * Parts that may be missing come back as undefined, and the layouts leave out their lines. Dates
 * are made twice, once as they are drawn and once in words for a voice, because in some languages
 * the card keeps Chinese forms or bare numbers.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { keepTogether } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';
import {
  doubleHourOfBranch,
  hourBranchLabel,
  languageOfText,
  localizedDoubleHourName,
  localizedNayinName,
} from '#l10n/words/calendar-names.ts';
import { cardWordsFor } from '#l10n/words/card-words.ts';
import { shownPlace } from '#l10n/words/example-places.ts';
import { lunarDateNumbers, lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramChangeTitle } from '#signs/tables/cast-title.ts';
import { hexagramOverviewText, localizedHexagramGloss } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { entryPromptText } from '#signs/words/entry-prompt-text.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import {
  cardGlossText,
  fromToText,
  hourBranchOf,
  lunarMonthDayText,
  lunarYearPair,
  signListTitle,
  signOrdinalTitle,
  signYearText,
} from '#signs/words/sign-texts.ts';
import { type CastingMark, castingMarkOf } from './casting-mark.ts';

/** 丙午年冬月廿四　辰时启程 */
export function cardDayText(text: Text, sign: SignResult): string {
  const language = languageOfText(text);
  const { lunarDate, pillars } = sign.calendar;
  const hour = localizedDoubleHourName(text, pillars.doubleHour.name);
  const date = lunarDateText(text, lunarDate);
  // Arabic gets the whole line in its own words; below, the year keeps its Chinese name and 年 in
  // the other languages.
  if (language === 'ar') return joinTexts(text, [signYearText(text, sign), date, hour]);
  const year = `${lunarYearPair(sign).name}年`;
  // Readers of Han get the date and hour made with `text`; the rest get forms taken straight from
  // the sign, which is why spokenDayText stands beside this.
  const [day, time] = readsHan(language)
    ? [date, hour]
    : [lunarMonthDayText(sign), pillars.doubleHour.name];
  return `${year}${day}　${time}${cardWordsFor(language).departure}`;
}

function spokenDayText(text: Text, sign: SignResult): string {
  // For readers of Han what is drawn can be spoken as it is; the others hear a date and hour made
  // from `text`.
  if (readsHan(languageOfText(text))) return cardDayText(text, sign);
  const { lunarDate, pillars } = sign.calendar;
  const hour = doubleHourOfBranch(text, pillars.hourBranch);
  return joinTexts(text, [lunarDateText(text, lunarDate), hour]);
}

export interface FrontWords {
  readonly ordinal: string;
  readonly day: string;
  /** The same for a voice that reads no Chinese. */
  readonly spokenDay: string;
  readonly gloss: string | undefined;
  readonly question: { readonly glyph: string; readonly text: string } | undefined;
  readonly name: string;
  readonly changedName: string | undefined;
  readonly theme: string;
  readonly mark: CastingMark | undefined;
  readonly excerptTitle: string;
  readonly overview: string;
  readonly footer: string;
  readonly imprint: string;
}

/**
 * Both count as true when left out. Hiding the natal star can also change the mark's wording,
 * since marksOf chooses by whether a star is there.
 */
export interface FrontOptions {
  readonly showQuestion?: boolean;
  readonly showNatal?: boolean;
}

export function frontWords(
  text: Text,
  sign: SignResult,
  { showQuestion = true, showNatal = true }: FrontOptions = {},
): FrontWords {
  const language = languageOfText(text);
  const content = contentLanguageOf(language);
  const { primary, changed } = sign.reading;
  // Undefined or empty gives no question at all, so the layout reserves no room for it.
  const asked = showQuestion ? entryPromptText(sign) : undefined;
  const scene = sceneLabel(text, sign.content.sceneName.trim());
  return {
    ordinal: signOrdinalTitle(language, sign),
    day: cardDayText(text, sign),
    spokenDay: spokenDayText(text, sign),
    gloss: cardGlossText(text, sign),
    question: asked ? { glyph: cardWordsFor(language).question, text: asked } : undefined,
    name: localizedHexagramName(content, primary),
    changedName: changed && localizedHexagramName(content, changed),
    theme: localizedHexagramGloss(text, primary),
    mark: castingMarkOf(text, sign, { showNatal }),
    excerptTitle: text('commentaryTitle'),
    overview: hexagramOverviewText(text, primary),
    footer: joinTexts(text, [fromToText(text, sign), scene]),
    imprint: text('productNamePlain'),
  };
}

export interface DateStampWords {
  readonly date: string;
  readonly hour: string;
  readonly place: string;
  readonly label: string;
}

function dateStampWords(text: Text, sign: SignResult): DateStampWords {
  const language = languageOfText(text);
  const { lunarDate } = sign.calendar;
  const place = shownPlace(contentLanguageOf(language), sign.input.place);
  const full = lunarDateText(text, lunarDate);
  // The remaining languages get numbers on the stamp, while the label keeps the date in full.
  const isShownInFull = readsHan(language) || language === 'en';
  const hour = hourBranchLabel(language, hourBranchOf(sign));
  const spokenHour = doubleHourOfBranch(text, sign.calendar.pillars.hourBranch);
  // An empty place is filtered out of the label, so that no separator is left hanging after the
  // hour.
  return {
    date: isShownInFull ? full : lunarDateNumbers(text, lunarDate),
    hour,
    place,
    label: [full, spokenHour, place].filter(Boolean).join(language === 'en' ? ', ' : ' '),
  };
}

export interface BackWords {
  readonly number: string;
  readonly title: string;
  readonly threeHeading: string;
  readonly stamp: DateStampWords;
  /** What stands where a note is missing: a hint, after the question if there was one. */
  readonly recall: string | undefined;
  readonly hint: string;
}

export function backWords(text: Text, sign: SignResult): BackWords {
  const language = languageOfText(text);
  const content = contentLanguageOf(language);
  const { dayPair } = sign.calendar.pillars;
  const title =
    language === 'en'
      ? signListTitle(text, sign)
      : hexagramChangeTitle(content, sign.reading, language === 'id' ? {} : { joiner: '之' });
  // Readers of Han get the day pair's name in front of this, the others this alone.
  const nayin = localizedNayinName(text, dayPair.nayin);
  // Independent of showQuestion on the front: a sign with a question is recalled here either way,
  // and the hint changes with it.
  const question = entryPromptText(sign);
  // The title starts with its own dot because back-layout.ts sets it right behind the number in
  // one paragraph, in another colour.
  return {
    number:
      language === 'en'
        ? `${text('cardWordLabel')} ${sign.reading.primary.number}`
        : signOrdinalTitle(language, sign),
    title: keepTogether(` · ${title} · ${text('cardBackLabel')}`),
    threeHeading: keepTogether(
      `${text('threeForToday')} · ${readsHan(language) ? dayPair.name + nayin : nayin}`,
    ),
    stamp: dateStampWords(text, sign),
    recall: question && text('askedQuestionRecall', { question }),
    hint: question ? text('notePromptNow') : text('writeNoteAction'),
  };
}
