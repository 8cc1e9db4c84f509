import { sharesOne } from '#base/shares-one.ts';
import { builtinActionRows } from './builtin-actions.data.ts';
import type { CastingRequest } from './casting-request.ts';
import type { ActionLibrary, TextsByLanguage } from './content-libraries.ts';
import type { HashWithKey } from './string-hash.ts';

export interface BuiltinAction {
  readonly id: string;
  readonly scenes: readonly string[];
  readonly intents: readonly string[];
  readonly requirements: readonly string[];
  readonly text: string;
}

const builtinActions: readonly BuiltinAction[] = builtinActionRows.map(
  ([id, scenes, intents, requirements, text]) => ({ id, scenes, intents, requirements, text }),
);

export interface SuggestedAction {
  readonly id: string;
  readonly text: string;
  /** Joined with commas. */
  readonly intents: string;
  /** How well it fits; 0 for actions that were chosen from a library. */
  readonly score: number;
  readonly requirements: readonly string[];
}

export interface ActionWishes {
  readonly conditions: readonly string[];
  /** What the user is after, or else the themes of the hexagram. */
  readonly intents: readonly string[];
  readonly hexagramThemes: readonly string[];
  readonly scene: string;
}

function scoreOf({ scenes, intents }: BuiltinAction, wishes: ActionWishes): number {
  return (
    (scenes.includes(wishes.scene) ? 4 : 0) +
    (sharesOne(intents, wishes.intents) ? 3 : 0) +
    (sharesOne(intents, wishes.hexagramThemes) ? 2 : 0)
  );
}

/** The three that fit best. Hashes tell equal ones apart, so that a cast repeats itself. */
export function selectBuiltinActions(
  wishes: ActionWishes,
  hashWithKey: HashWithKey,
  fill: (text: string) => string,
): SuggestedAction[] {
  return builtinActions
    .filter(({ requirements }) => requirements.every((each) => wishes.conditions.includes(each)))
    .map((action) => ({
      action,
      score: scoreOf(action, wishes),
      tie: hashWithKey(`|${action.id}`),
    }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score || a.tie - b.tie)
    .slice(0, 3)
    .map(({ action: { id, text, intents, requirements }, score }) => ({
      id,
      text: fill(text),
      intents: intents.join(','),
      score,
      requirements,
    }));
}

export function textForLocaleOrHans(
  text: TextsByLanguage,
  languageTag: string,
): string | undefined {
  const own = text[languageTag];
  return own || (languageTag === 'zh-Hant' && text['zh-Hans']) || own;
}

/** The actions that were chosen when the sign was cast, in the words of the library in use now. */
export function libraryActions(
  { actionIds, actionTexts }: Pick<CastingRequest, 'actionIds' | 'actionTexts'>,
  library: ActionLibrary | undefined,
  fill: (text: string) => string,
): SuggestedAction[] {
  return actionIds.flatMap((id, index) => {
    const card = library?.cardsById.get(id);
    const cardText = library && card && textForLocaleOrHans(card.text, library.locale);
    const text = cardText ?? actionTexts[index];
    if (!text) return [];
    const intents = card?.focus.join(',') ?? '';
    return [{ id, text: fill(text), intents, score: 0, requirements: card?.needs ?? [] }];
  });
}

export interface ConditionGap {
  readonly condition: string;
  readonly count: number;
}

export interface GapSummary {
  /** How many actions of the scene were kept out. */
  readonly total: number;
  readonly gaps: readonly ConditionGap[];
}

/** Which conditions the day would have to offer for more actions of the scene. */
export function conditionGaps(scene: string, conditions: readonly string[]): GapSummary {
  const missing = builtinActions
    .filter(({ scenes }) => scenes.includes(scene))
    .map(({ requirements }) => requirements.filter((each) => !conditions.includes(each)))
    .filter((each) => each.length > 0);
  const counts = new Map<string, number>();
  for (const condition of missing.flat()) {
    counts.set(condition, (counts.get(condition) ?? 0) + 1);
  }
  const gaps = Array.from(counts, ([condition, count]) => ({ condition, count }));
  gaps.sort((a, b) => b.count - a.count || (a.condition < b.condition ? -1 : 1));
  return { total: missing.length, gaps };
}
