import { appLanguageForLocale } from '#l10n/app-language.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import type { Text } from '#l10n/text.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { isCastInputComplete } from './cast-input.ts';
import { castModeOf, type HomeView } from './home-view.ts';

/** What the card under the plate says, and what its round button does. */
export interface GuidanceResult {
  readonly title: string;
  readonly subtitle: string;
  readonly action: 'cast' | 'openSign';
  readonly actionLabel: string;
}

function signTitle(text: Text, { reading: { primary, changed } }: SignResult): string {
  const language = contentLanguageOf(appLanguageForLocale(text.localeName));
  const nameOf = (hexagram: typeof primary) => localizedHexagramName(language, hexagram);
  if (!changed) return nameOf(primary);
  return text('signChangeArrow', { fromName: nameOf(primary), toName: nameOf(changed) });
}

/** During a cast the card stays as it was. */
export function shownGuidance(view: HomeView, text: Text): GuidanceResult {
  const { todaySign, castsToday, hasChosenMethod } = view.frozenGuidance ?? view.guidance;
  if (!todaySign) {
    const showsMethod = hasChosenMethod && !view.frozenGuidance;
    return {
      title: text('todayUncastSummary'),
      subtitle: showsMethod ? methodHint(view, text) : plateHint(view, text),
      action: 'cast',
      actionLabel: text('castAction'),
    };
  }
  const cardTitle = signTitle(text, todaySign);
  const countsInChinese = /^(zh|ja)/.test(text.localeName);
  const cardNumber = countsInChinese ? chineseNumeral(castsToday) : String(castsToday);
  const { place } = todaySign.input;
  const scene = sceneLabel(text, todaySign.content.sceneName);
  return {
    title:
      castsToday < 2
        ? text('todayWithTitle', { cardTitle })
        : text('todayCardSummary', { cardNumber, cardTitle }),
    subtitle: place ? text('homeHintTwoPart', { first: place, second: scene }) : scene,
    action: 'openSign',
    actionLabel: [...todaySign.reading.primary.name][0]!,
  };
}

const plateHint = (view: HomeView, text: Text): string =>
  text(castModeOf(view).isDial ? 'homeHintHoldOrTurn540' : 'homeHintHoldOrFullTurn');

/** Says of the method that the user has picked today what it still needs. */
function methodHint(view: HomeView, text: Text): string {
  const { key, needsPage, needsCompleteInput } = castModeOf(view);
  const isPending = view.pendingCastMethod === key;
  const needsInput =
    (needsPage && !isPending) || (needsCompleteInput && !isCastInputComplete(view.castInput, key));
  const methodName = castMethodLabel(text, key);
  return text(needsInput ? 'castFormIncomplete' : 'dialHoldCenterHint', { methodName });
}
