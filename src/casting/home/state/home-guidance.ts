/*
 * Puts the state of the home screen into the words of the card under the plate, computing them
 * afresh from its arguments at each call. `shownGuidance` first settles which guidance counts,
 * then takes the title from today's sign or the day itself, and the subtitle from the line that
 * `lines` holds for the chosen rule. A method picked today replaces that line with what the method
 * still needs. The choice of rule and action is made before this code runs; here it only gets its
 * wording.
 */
import { eveningLineOf } from '#almanac/picks/evening-line.ts';
import type { QuestionLibrary } from '#backend/packs/question-library.ts';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import type { GuidanceAction, GuidanceTarget } from '#guidance/choose-guidance.ts';
import type { TodaySign } from '#guidance/guidance-context.ts';
import { appLanguageForLocale, appLanguageTag } from '#l10n/app-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { localizedNineStarLabel } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { guidanceLunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramCharacterOrReading, hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { isCastInputComplete } from './cast-input.ts';
import { castModeOf, type HomeGuidance, type HomeView } from './home-view.ts';

/** What the card under the plate says, and what its controls do. */
export interface GuidanceResult {
  /**
   * Equal to `spokenTitle` when the locale name is exactly `en`; other locales get the name from
   * `hexagramCharacterOrReading`.
   */
  readonly title: string;
  /** The title with hexagrams by the names that the reader's own voice can say. */
  readonly spokenTitle: string;
  readonly subtitle: string;
  readonly action: GuidanceAction;
  /**
   * Either a phrase or a single character, the first of the sign's primary hexagram name.
   */
  readonly actionLabel: string;
  /** Where the subtitle leads. */
  readonly target: GuidanceTarget;
  /** It can be sent away for the day. */
  readonly canHide: boolean;
}

/** What some hints need besides the home screen's own state. */
export interface HintSources {
  /**
   * Read by the R9 line alone, which hands it on even while it is undefined.
   */
  readonly questions: QuestionLibrary | undefined;
}

/**
 * Lets one title be built twice, once for the eye and once for the voice, with the same wording
 * around the names.
 */
type NameOf = (text: Text, hexagram: HexagramEntry) => string;

/**
 * Both hexagrams go through the same `nameOf`, so the two sides of the arrow never mix naming
 * styles. A reading without a changed hexagram gives the bare primary name.
 */
function signTitle(text: Text, { reading }: SignResult, nameOf: NameOf): string {
  const { primary, changed } = reading;
  const fromName = nameOf(text, primary);
  return changed ? text('signChangeArrow', { fromName, toName: nameOf(text, changed) }) : fromName;
}

const languageTag = (text: Text) => appLanguageTag(appLanguageForLocale(text.localeName));

/**
 * Looks only at how the locale name begins, so `zh`, `zh-Hant` and `ja` all match.
 */
const countsInChinese = (text: Text): boolean => /^(zh|ja)/.test(text.localeName);

/** The user has picked a method today, and reads what it still needs. */
export const showsMethodHint = ({ guidance, frozenGuidance }: HomeView): boolean =>
  !frozenGuidance &&
  guidance.choice.action === 'cast' &&
  guidance.context.methodChosenToday !== undefined;

/** During a cast the card stays as it was. */
export function shownGuidance(view: HomeView, text: Text, sources: HintSources): GuidanceResult {
  // The card's frozen guidance wins over the current one, so a cast that changes the records does
  // not change the card midway.
  const guidance = view.frozenGuidance ?? view.guidance;
  const { action, rule, target } = guidance.choice;
  // Decides subtitle and target together: the line about a method leads nowhere, so it must not
  // keep the target of the rule it replaces. While guidance is frozen this is false, and the
  // frozen rule's line stays.
  const hasOwnLine = showsMethodHint(view);
  const titleWith = (nameOf: NameOf) => titleOf(guidance, text, nameOf);
  const spokenTitle = titleWith(hexagramShortTitle);
  return {
    // English books call hexagrams by what they mean.
    title: text.localeName === 'en' ? spokenTitle : titleWith(hexagramCharacterOrReading),
    spokenTitle,
    subtitle: hasOwnLine ? methodHint(view, text) : hintLine(view, guidance, text, sources),
    action,
    actionLabel: actionLabelOf(guidance, text),
    target: hasOwnLine ? 'none' : target,
    canHide: rule !== 'R0' && !view.busy && !view.resultOpening,
  };
}

/**
 * Without a sign today, the solar term names the day only under R2; a term day under another rule
 * gets the plain title. With a sign, the number appears from the second cast on: `castsToday` of 1
 * gives the title alone, 3 gives "3" or its Chinese numeral.
 */
function titleOf({ choice, context, todaySign }: HomeGuidance, text: Text, nameOf: NameOf): string {
  const { terms, history } = context;
  if (!todaySign) {
    const term = choice.rule === 'R2' && terms.termToday;
    return term
      ? text('dayUncastSummary', { dayLabel: solarTermNameOf(text, term) })
      : text('todayUncastSummary');
  }
  const { castsToday } = history;
  const cardTitle = signTitle(text, todaySign, nameOf);
  if (castsToday < 2) return text('todayWithTitle', { cardTitle });
  const cardNumber = countsInChinese(text) ? chineseNumeral(castsToday) : String(castsToday);
  return text('todayCardSummary', { cardNumber, cardTitle });
}

/**
 * The spread splits by code point, so a character stored as two UTF-16 units stays whole.
 * `openSign` without a sign for today falls back to the cast label.
 */
function actionLabelOf({ choice: { action }, todaySign }: HomeGuidance, text: Text): string {
  if (action === 'writeNote') return text('recordAction');
  return action === 'openSign' && todaySign
    ? [...todaySign.reading.primary.name][0]!
    : text('castAction');
}

function hintLine(view: HomeView, guidance: HomeGuidance, text: Text, sources: HintSources) {
  const { choice, context } = guidance;
  // Every rule that can be chosen needs an entry in `lines`, since the result of the lookup is
  // called at once.
  const line = lines[choice.rule]!({ ...guidance, view, text, sources });
  const { nextTerm } = context.terms;
  // The modifier alone is not enough: without a known next term the rule's line stands by itself.
  const hasTomorrow = choice.modifiers.includes('M1') && nextTerm !== undefined;
  const tomorrow = hasTomorrow && { name: solarTermNameOf(text, nextTerm) };
  return tomorrow ? joinTexts(text, [line, text('homeHintTomorrowIs', tomorrow)]) : line;
}

interface HintParts extends HomeGuidance {
  readonly view: HomeView;
  readonly text: Text;
  readonly sources: HintSources;
}

type Line = (parts: HintParts) => string;

/**
 * Shared by R5 and by R0 when there is no sign today.
 */
const plateHint: Line = ({ view, text }) =>
  text(castModeOf(view).isDial ? 'homeHintHoldOrTurn540' : 'homeHintHoldOrFullTurn');

/**
 * An empty place counts as none, leaving the scene alone.
 */
function signHint(text: Text, { input, content }: SignResult): string {
  const scene = sceneLabel(text, content.sceneName);
  return input.place ? text('homeHintTwoPart', { first: input.place, second: scene }) : scene;
}

/** 两事, though one counts 一二三. */
function sealedCountText(text: Text, done: number): string {
  // For a count of 2, English gets "2", Chinese 两, and Japanese `chineseNumeral(2)`.
  if (!countsInChinese(text)) return String(done);
  return done === 2 && text.localeName.startsWith('zh') ? '两' : chineseNumeral(done);
}

/**
 * A day without a record reads as 0 of 0, so the lines using it need no case of their own.
 */
const progressOf = (today: TodaySign | undefined) => ({
  done: String(today?.done ?? 0),
  total: String(today?.total ?? 0),
});

/** What each rule says. */
const lines: Readonly<Record<string, Line>> = {
  R0: (parts) => (parts.todaySign ? signHint(parts.text, parts.todaySign) : plateHint(parts)),
  R1: ({ text }) => text('homeHintFirstCard'),
  R2: ({ text, context: { terms } }) =>
    text('homeHintTermArrives', {
      termName: terms.termToday ? solarTermNameOf(text, terms.termToday) : '',
      time: withOwnClockMark(text, terms.termTimeToday ?? ''),
    }),
  // `when` stays empty if there is no last cast or its lunar date is not known.
  R3: ({ text, context }) => {
    const { lastCastDate } = context.history;
    const date = lastCastDate && lunarDateIfKnown(lastCastDate);
    return text('homeHintLastCardOn', { when: date ? guidanceLunarDateText(text, date) : '' });
  },
  R4: ({ text }) => text('homeHintDailyOneCard'),
  R5: plateHint,
  R6: ({ text }) => text('homeHintWriteTodayQuestion'),
  R7: ({ text }) => text('homeHintThreeForToday'),
  // The count goes in twice, as digits and as a counting word, under separate placeholder names.
  R8: ({ text, context }) => {
    const { done } = progressOf(context.history.today);
    return text('homeHintSealedCount', {
      sealedCount: done,
      sealedCountZh: sealedCountText(text, Number(done)),
    });
  },
  R9: ({ text, todaySign, sources: { questions } }) =>
    todaySign ? eveningLineOf(todaySign, languageTag(text), questions) : '',
  R10: ({ text, context }) => text('homeHintThreeProgressNoted', progressOf(context.history.today)),
  R11: ({ text, context }) =>
    text('homeHintCardsToday', { count: String(context.history.castsToday) }),
  R12: ({ text, context }) =>
    text(context.history.today?.hasPhoto ? 'homeHintThreeSealed' : 'homeHintThreeSealedAddPhoto'),
  R13: ({ text }) => text('homeHintWriteQuestion'),
  R14: ({ text }) => text('homeHintAddBirthYear'),
  R15: ({ text, context }) =>
    text('homeHintCastFromCard', {
      label: localizedNineStarLabel(text, context.nineStar ?? '一白水星'),
    }),
};

/** Says of the method that the user has picked today what it still needs. */
function methodHint(view: HomeView, text: Text): string {
  const { key, needsPage, needsCompleteInput } = castModeOf(view);
  const isPending = view.pendingCastMethod === key;
  // A method that needs its page stops asking for it once its cast is pending, but incomplete
  // input still counts. So a pending method with complete input gets the hint to hold the centre,
  // and the same method before that gets the unfinished form.
  const needsInput =
    (needsPage && !isPending) || (needsCompleteInput && !isCastInputComplete(view.castInput, key));
  const methodName = castMethodLabel(text, key);
  return text(needsInput ? 'castFormIncomplete' : 'dialHoldCenterHint', { methodName });
}
