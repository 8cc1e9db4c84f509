/*
 * Turns a JSON document of hint rules into a typed `GuidanceRules`, or throws at the first thing
 * wrong. `parseGuidanceRules` takes the document field by field; the helpers above it narrow an
 * unknown value and throw a `GuidanceFormatError` that names what didn't fit. A caller therefore
 * gets a complete set of rules or an exception. The bundled defaults pass through the same checks
 * while the module loads, so a fault in them makes the import itself fail.
 */
import type { BucketStarts } from '#almanac/picks/day-facts.ts';
import { integerOf, type JsonObject, objectIn, textOf } from '#base/json.ts';
import defaults from '../../assets/guidance/home_guidance_defaults.json' with { type: 'json' };

/** Which hint stands on the home screen, when, and how often. */
export interface GuidanceRules extends BucketStarts {
  /** In which the rules are tried. */
  readonly order: readonly string[];
  /**
   * Holds true only for a literal true in the document. A rule that the document doesn't list is
   * absent, so a lookup gives undefined and not false.
   */
  readonly enabled: ReadonlyMap<string, boolean>;
  readonly awayDays: number;
  readonly termAheadDays: number;
  readonly dailyVariantCap: number;
  readonly r3DismissCooldownDays: number;
  readonly inviteCooldownDays: number;
  readonly inviteSelfCooldownDays: number;
  readonly inviteDismissCooldownDays: number;
  readonly awayReopenDays: number;
  /**
   * False unless the document says literally true; leaving it out is no error.
   */
  readonly termDayPrefersDaily: boolean;
  /** Of these only so many may be shown on a day. */
  readonly variantRules: ReadonlySet<string>;
  readonly oncePerDay: ReadonlySet<string>;
  readonly inviteRules: ReadonlySet<string>;
  readonly modifierOrder: readonly string[];
  readonly modifierMax: number;
  readonly exclude: ReadonlyMap<string, ReadonlySet<string>>;
  /** The method of casting that a rule suggests. */
  readonly methods: ReadonlyMap<string, string>;
}

/** They foretell, or press. */
const forbiddenWords = '吉 凶 宜 忌 运势 错过 别忘 赶紧 最后 还剩 中断 化解'.split(' ');

/**
 * The Chinese copy must have all of these; `checkCopy` doesn't ask them of other languages.
 */
const requiredCopy =
  'joiner titleUncast titleTermUncast titleCast titleCastNth signChanged signStatic actionCast actionNote R0Uncast R0Cast R0CastNoPlace R1 R2 R3 R4 R5 R6 R7 R8 R9 R10 R11 R12 R12NoPhoto M1'.split(
    ' ',
  );

class GuidanceFormatError extends Error {
  constructor(what: string) {
    super(`guidance config: ${what}`);
  }
}

/**
 * Only undefined counts as missing here: false, 0 and an empty string pass through.
 */
function need<T>(value: T | undefined, what: string): T {
  if (value === undefined) throw new GuidanceFormatError(what);
  return value;
}

function textsIn(value: unknown, what: string): readonly string[] {
  if (!Array.isArray(value)) throw new GuidanceFormatError(what);
  // One element that isn't text fails the whole list; none is dropped silently.
  return value.map((element) => need(textOf(element), what));
}

/**
 * Minutes since midnight: "5:30" gives 60 * 5 + 30 = 330. The four bucket starts are compared and
 * kept in this unit.
 */
function minuteOf(buckets: JsonObject, name: string): number {
  // `exec` gives null when nothing matches, but `need` reacts to undefined only, hence the
  // conversion.
  const [, hour, minute] = need(
    /^(\d{1,2}):(\d{2})$/.exec(textOf(buckets[name]) ?? '') ?? undefined,
    name,
  );
  // The pattern limits just the number of digits, so "24:00" and "12:75" get this far and are
  // refused here.
  if (Number(hour) > 23 || Number(minute) > 59) throw new GuidanceFormatError(name);
  return 60 * Number(hour) + Number(minute);
}

/**
 * Passing `unset` makes the number optional and also lifts the ban on negative ones. Without it
 * the number must be there and be 0 or more.
 */
function daysIn(thresholds: JsonObject, name: string, unset?: number): number {
  const value = thresholds[name];
  if (value === undefined && unset !== undefined) return unset;
  const days = need(integerOf(value), name);
  if (days < 0 && unset === undefined) throw new GuidanceFormatError(name);
  return days;
}

/**
 * Asks for completeness in Chinese alone, then searches the texts of every language for forbidden
 * words. An entry of `copy` that is no object is passed over in that search.
 */
function checkCopy(copy: JsonObject): void {
  const zh = need(objectIn(copy.zh), 'copy.zh');
  for (const key of requiredCopy) need(textOf(zh[key]), `copy.${key}`);
  // A forbidden word counts wherever it occurs, even inside a longer one: "适宜" is refused because
  // it contains "宜".
  for (const texts of Object.values(copy))
    for (const text of Object.values(objectIn(texts) ?? {}))
      if (forbiddenWords.some((word) => String(text).includes(word)))
        throw new GuidanceFormatError(`forbidden word in "${text}"`);
}

/**
 * Accepts R1 to R15 exactly. R0, R16 and R01 fail, so the R0 texts of the copy belong to no rule
 * that `order` can name.
 */
const isRule = (id: string): boolean => /^R([1-9]|1[0-5])$/.test(id);

/** Fails with what is wrong first: there is no half of these rules. */
export function parseGuidanceRules(document: JsonObject): GuidanceRules {
  // The slash is part of the prefix: "guidance-rules" alone is refused, while whatever follows the
  // slash is accepted.
  if (!textOf(document.version)?.startsWith('guidance-rules/'))
    throw new GuidanceFormatError('bad version');
  const order = textsIn(document.order, 'order');
  const stranger = order.find((id) => !isRule(id));
  if (stranger !== undefined) throw new GuidanceFormatError(`order ${stranger}`);
  // May be left out, which gives an empty map; a value of another kind is an error.
  const enabled = need(objectIn(document.enabled ?? {}), 'enabled');
  const buckets = need(objectIn(document.buckets), 'buckets');
  const [dawnStart, dayStart, duskStart, nightStart] = [
    'dawnStart',
    'dayStart',
    'duskStart',
    'nightStart',
  ].map((name) => minuteOf(buckets, name)) as [number, number, number, number];
  // Dawn has to last at least a minute, whereas day and dusk may be empty: a `dayStart` equal to
  // `duskStart` passes.
  if (!(dawnStart < dayStart && dayStart <= duskStart && duskStart <= nightStart))
    throw new GuidanceFormatError('bucket order');
  const thresholds = need(objectIn(document.thresholds), 'thresholds');
  // Optional at each level. When no array is found the set below falls back to R13, R14 and R15,
  // but an empty array is kept and means no invite rules.
  const invite = objectIn(objectIn(document.groups)?.invite)?.members;
  const modifiers = need(objectIn(document.modifiers), 'modifiers');
  const exclude = need(objectIn(modifiers.exclude ?? {}), 'modifiers.exclude');
  const modifierOrder = textsIn(modifiers.order, 'modifiers.order');
  // M1 is the one modifier accepted; a new one has to be let in here before a document may name
  // it.
  const unknown = modifierOrder.find((id) => id !== 'M1');
  if (unknown !== undefined) throw new GuidanceFormatError(`modifier ${unknown}`);
  const methods = need(objectIn(document.methods), 'methods');
  checkCopy(need(objectIn(document.copy), 'copy'));
  // Binds the thresholds. The names called below with a second argument are the ones a document
  // may omit.
  const days = (name: string, unset?: number) => daysIn(thresholds, name, unset);
  return {
    order,
    enabled: new Map(Object.entries(enabled).map(([id, isOn]) => [id, isOn === true])),
    dawnStart,
    dayStart,
    duskStart,
    nightStart,
    awayDays: days('awayDays'),
    termAheadDays: days('termAheadDays'),
    dailyVariantCap: days('dailyVariantCap'),
    r3DismissCooldownDays: days('r3DismissCooldownDays'),
    inviteCooldownDays: days('inviteCooldownDays', 2),
    inviteSelfCooldownDays: days('inviteSelfCooldownDays', 3),
    inviteDismissCooldownDays: days('inviteDismissCooldownDays', 7),
    awayReopenDays: days('awayReopenDays', 30),
    termDayPrefersDaily: document.termDayPrefersDaily === true,
    variantRules: new Set(textsIn(document.variantRules, 'variantRules')),
    oncePerDay: new Set(textsIn(document.oncePerDay, 'oncePerDay')),
    inviteRules: new Set(Array.isArray(invite) ? invite.map(String) : ['R13', 'R14', 'R15']),
    modifierOrder,
    modifierMax: daysIn(modifiers, 'max'),
    exclude: new Map(
      Object.entries(exclude).map(([id, rules]) => [id, new Set(textsIn(rules, `exclude.${id}`))]),
    ),
    methods: new Map(
      Object.entries(methods).map(([id, method]) => [id, need(textOf(method), 'methods')]),
    ),
  };
}

export const builtinGuidanceRules: GuidanceRules = parseGuidanceRules(defaults);
