import { type ContentLanguage, contentLanguageOf } from '#l10n/content-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { keepTogether } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';
import { doubleHourOfBranch, hourBranchLabel, languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateNumbers, lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { hourBranchOf, signListTitle } from '#signs/words/sign-texts.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';

/** Everything that can be read on a slip. */
export interface SlipFace {
  readonly primary: string;
  readonly changed: string | undefined;
  /** Stands between the two names. */
  readonly joiner: string;
  readonly date: string;
  /** Before the date of a sign that was talked about. */
  readonly askedMark: string | undefined;
  readonly isFavorite: boolean;
  readonly isToday: boolean;
  /** Of the first actions, which were done. */
  readonly actions: readonly boolean[];
}

const shownActions = 3;

interface SlipFaceOptions {
  readonly readings: Pick<ScopeReadings, 'isSignFavorite' | 'actionCompletion'>;
  readonly text: Text;
  readonly isToday: boolean;
  readonly isAsked?: boolean;
}

export function slipFaceOf(sign: SignResult, options: SlipFaceOptions): SlipFace {
  const { readings, text, isToday, isAsked = false } = options;
  return {
    ...slipTitleOf(text, sign),
    date: slipDateText(text, sign),
    askedMark: isAsked ? text('askAskedBadge') : undefined,
    isFavorite: readings.isSignFavorite(sign.id),
    isToday,
    actions: sign.content.actions
      .slice(0, shownActions)
      .map(({ id }) => readings.actionCompletion(sign.id, id).completed),
  };
}

export type SlipTitle = Pick<SlipFace, 'primary' | 'changed' | 'joiner'>;

export function slipTitleOf(text: Text, { reading }: Pick<SignResult, 'reading'>): SlipTitle {
  const language = languageOfText(text);
  const content: ContentLanguage = contentLanguageOf(language);
  const { primary, changed } = reading;
  return {
    primary: localizedHexagramName(content, primary),
    changed: changed && localizedHexagramName(content, changed),
    joiner: language === 'en' ? 'to' : '之',
  };
}

/** 乾 之 坤 */
export const slipTitleText = ({ primary, joiner, changed }: SlipTitle): string =>
  changed ? `${primary} ${joiner} ${changed}` : primary;

/** Where dates are written in few characters, they stand on the slip as they are. */
const writesShortDates = (text: Text): boolean => readsHan(languageOfText(text));

/** 初三, and in numbers where a date is too long for a slip: 7/3. */
export function slipDayText(text: Text, { calendar }: Pick<SignResult, 'calendar'>): string {
  const { lunarDate } = calendar;
  return writesShortDates(text) ? lunarDate.dayLabel : lunarDateNumbers(text, lunarDate);
}

/** 初三 · 子; in English the hour is a word, so the day stands without its month: 3 · Rat. */
function slipDateText(text: Text, sign: SignResult): string {
  const language = languageOfText(text);
  const day = language === 'en' ? String(sign.calendar.lunarDate.day) : slipDayText(text, sign);
  return keepTogether(`${day} · ${hourBranchLabel(language, hourBranchOf(sign))}`);
}

/** A slip's title is drawn character by character: this is said instead. */
export function slipSpokenText(text: Text, sign: SignResult, face: SlipFace): string {
  const { isToday, isFavorite, askedMark } = face;
  const { lunarDate, pillars } = sign.calendar;
  const { primary, changed } = sign.reading;
  const parts = [
    readsHan(languageOfText(text))
      ? slipTitleText({
          ...face,
          primary: hexagramShortTitle(text, primary),
          changed: changed && hexagramShortTitle(text, changed),
        })
      : signListTitle(text, sign),
    lunarDateText(text, lunarDate),
    doubleHourOfBranch(text, pillars.hourBranch),
    ...(isToday ? [text('todayWord')] : []),
    ...(isFavorite ? [text('cardKept')] : []),
    ...(askedMark ? [askedMark] : []),
  ];
  return parts.reduce((first, second) => text('listJoinTwo', { first, second }));
}
