import { appLanguageForLocale } from '#l10n/app-language.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import type { Text } from '#l10n/text.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { type HexagramEntry, localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { isCastInputComplete } from './cast-input.ts';
import { castModeOf, type HomeView } from './home-view.ts';

/** What the card under the plate says, and what its round button does. */
export interface GuidanceResult {
  readonly title: string;
  /** The title with hexagrams by the names that the reader's own voice can say. */
  readonly spokenTitle: string;
  readonly subtitle: string;
  readonly action: 'cast' | 'openSign';
  readonly actionLabel: string;
}

type NameOf = (hexagram: HexagramEntry) => string;

function signTitle(text: Text, { reading }: SignResult, nameOf: NameOf): string {
  const { primary, changed } = reading;
  if (!changed) return nameOf(primary);
  return text('signChangeArrow', { fromName: nameOf(primary), toName: nameOf(changed) });
}

/** During a cast the card stays as it was. */
export function shownGuidance(view: HomeView, text: Text): GuidanceResult {
  const { todaySign, castsToday, hasChosenMethod } = view.frozenGuidance ?? view.guidance;
  if (!todaySign) {
    const showsMethod = hasChosenMethod && !view.frozenGuidance;
    const title = text('todayUncastSummary');
    return {
      title,
      spokenTitle: title,
      subtitle: showsMethod ? methodHint(view, text) : plateHint(view, text),
      action: 'cast',
      actionLabel: text('castAction'),
    };
  }
  const countsInChinese = /^(zh|ja)/.test(text.localeName);
  const cardNumber = countsInChinese ? chineseNumeral(castsToday) : String(castsToday);
  const { place } = todaySign.input;
  const scene = sceneLabel(text, todaySign.content.sceneName);
  const titleWith = (nameOf: NameOf) => {
    const cardTitle = signTitle(text, todaySign, nameOf);
    return castsToday < 2
      ? text('todayWithTitle', { cardTitle })
      : text('todayCardSummary', { cardNumber, cardTitle });
  };
  const language = contentLanguageOf(appLanguageForLocale(text.localeName));
  return {
    title: titleWith((hexagram) => localizedHexagramName(language, hexagram)),
    spokenTitle: titleWith((hexagram) => hexagramShortTitle(text, hexagram)),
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
