/*
 * Chooses the title and subtitle with which a method's or a fact's page begins, and joins them
 * into one sentence for screen readers. openPageText takes the open page from the view's detailKey
 * and uses the same two functions as the visible headers, so what is heard follows what is seen.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { termStatusText } from '#l10n/words/term-status.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { chosenTimeOf } from '../state/cast-moment.ts';
import { type FactKind, type HomeView, isPanelAtMethodOrFact } from '../state/home-view.ts';
import { pillarsLine, spelledPillarsLine } from './moment-texts.ts';

/** How a page begins. */
export interface PageTexts {
  readonly title: string;
  readonly subtitle: string;
}

const descriptions: Readonly<Record<CastMethod, FixedMessageKey>> = {
  time: 'castFromThisMoment',
  text: 'homeHintWriteQuestion',
  dial: 'ringDialTurnHint',
  daily: 'dailyCardOnePerDay',
  coins: 'coinsSixTossesHint',
  observed: 'observePrompt',
  numbers: 'numbersPrompt',
};

export function methodTexts(
  text: Text,
  method: CastMethod,
  { castInput }: Pick<HomeView, 'castInput'>,
): PageTexts {
  // Just the time method has a second subtitle, shown once a time has been chosen in place of the
  // present moment.
  const hasChosenTime = method === 'time' && chosenTimeOf(castInput, method) !== undefined;
  return {
    title: castMethodLabel(text, method),
    subtitle: text(hasChosenTime ? 'castFromChosenHour' : descriptions[method]),
  };
}

export function factTexts(
  text: Text,
  kind: FactKind,
  { momentSnapshot: moment }: Pick<HomeView, 'momentSnapshot'>,
): PageTexts {
  return kind === 'pillars'
    ? { title: text('fourPillarsNowTitle'), subtitle: pillarsLine(moment) }
    : { title: text('solarTermLabel'), subtitle: termStatusText(text, moment.termStatus) };
}

/** The beginning of the open page, for who can't see that it has opened. */
export function openPageText(text: Text, view: HomeView): string | undefined {
  if (!isPanelAtMethodOrFact(view) || !view.detailKey) return undefined;
  // The key is kind and name around a colon: "fact:pillars" gives "fact" and "pillars". Any kind
  // but "fact" is read as a method.
  const [kind, name] = view.detailKey.split(':');
  const { title, subtitle } =
    kind === 'fact'
      ? factTexts(text, name as FactKind, view)
      : methodTexts(text, name as CastMethod, view);
  const isPillars = view.detailKey === 'fact:pillars';
  // The visible subtitle is in characters, so the voice gets the spelled pillars instead.
  const spoken = isPillars ? spelledPillarsLine(text, view.momentSnapshot) : subtitle;
  return joinTexts(text, [title, spoken]);
}
