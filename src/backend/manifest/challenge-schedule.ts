import { integerOf, type JsonObject, objectIn, textsOf } from '#base/json.ts';
import { ValueNotifier } from '#base/notifier.ts';

/** A solar term in which people may earn its seal. */
export interface TermChallenge {
  /** The year of the 立春 before it. */
  readonly termYear: number;
  /** Counted from 立春 = 0. */
  readonly termIndex: number;
}

/** The seals that it takes in all, and in each of the term's pentads. */
export const goal = 9;
export const perPentad = 1;

export interface ChallengeSchedule {
  readonly active: readonly TermChallenge[];
  /** With those that were switched off: their seals stay. */
  readonly all: readonly TermChallenge[];
}

const builtIn: readonly TermChallenge[] = [
  { termYear: 2026, termIndex: 18 },
  { termYear: 2026, termIndex: 21 },
  { termYear: 2027, termIndex: 0 },
  { termYear: 2027, termIndex: 3 },
  { termYear: 2027, termIndex: 6 },
  { termYear: 2027, termIndex: 9 },
  { termYear: 2027, termIndex: 12 },
  { termYear: 2027, termIndex: 15 },
  { termYear: 2027, termIndex: 18 },
];

export const builtInSchedule: ChallengeSchedule = { active: builtIn, all: builtIn };

/** The app's own, until its manifest says otherwise. */
export const challengeSchedule = new ValueNotifier(builtInSchedule);

/** 2026-18 */
export const challengeIdText = ({ termYear, termIndex }: TermChallenge): string =>
  `${termYear}-${termIndex}`;

const knownRules = 1;

function ruleVersionOf({ ruleVersion, version }: JsonObject): number {
  const value = ruleVersion ?? version;
  if (typeof value === 'number') return Math.trunc(value);
  return /^\s*\d+\s*$/.test(String(value)) ? Number(value) : knownRules;
}

/** Nothing for a challenge with rules that this app doesn't know. */
function challengeOf(item: JsonObject): TermChallenge | undefined {
  const termYear = integerOf(item.termYear);
  const termIndex = integerOf(item.termIndex);
  if (termYear === undefined || termIndex === undefined || termIndex < 0 || termIndex > 23)
    return undefined;
  const hasKnownRules = (item.goal ?? goal) === goal && (item.perPentad ?? perPentad) === perPentad;
  return hasKnownRules ? { termYear, termIndex } : undefined;
}

const inOrder = (challenges: Iterable<TermChallenge>): readonly TermChallenge[] =>
  [...challenges].sort((a, b) => a.termYear - b.termYear || a.termIndex - b.termIndex);

/** What a manifest makes of the challenges that the app has built in. */
export function challengesIn(value: unknown): ChallengeSchedule {
  const outer = objectIn(value) ?? {};
  const block = objectIn(outer.challenges) ?? outer;
  if (Object.keys(block).length === 0 || ruleVersionOf(block) > knownRules) return builtInSchedule;
  const all = new Map(builtIn.map((challenge) => [challengeIdText(challenge), challenge]));
  const off = new Set(textsOf(block.disabled).map((id) => id.trim()));
  for (const each of Array.isArray(block.items) ? block.items : []) {
    const item = objectIn(each) ?? {};
    const challenge = challengeOf(item);
    if (!challenge) continue;
    const id = challengeIdText(challenge);
    all.set(id, challenge);
    if (item.disabled === true || item.enabled === false) off.add(id);
  }
  const schedule = inOrder(all.values());
  return {
    active: schedule.filter((challenge) => !off.has(challengeIdText(challenge))),
    all: schedule,
  };
}
