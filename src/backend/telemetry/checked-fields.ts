/*
 * Holds the fields of usage events against the vocabulary before they are told. Open events go
 * through openFields, which leaves out a wrong value and keeps the rest; strict events go through
 * strictFields, which gives undefined as soon as one field is wrong. Both put numbers through
 * numberWithin and fill a new object instead of changing the given one.
 */
import type { UsageEvent, UsageFields } from '#base/usage-log.ts';
import {
  contentIds,
  featureActions,
  flagFields,
  lateNumberFields,
  longestMs,
  numberFields,
  openEvents,
  optionalFields,
  settingValues,
  strictEvents,
  textFields,
} from './usage-vocabulary.ts';

type Value = string | number | boolean;
type Given = UsageFields;
export type CheckedFields = Readonly<Record<string, Value>>;

interface Range {
  readonly least: number;
  readonly most: number;
  /**
   * Makes a number above `most` wrong instead of lowering it to `most`.
   */
  readonly isStrict?: boolean;
}
type Rule = readonly string[] | Range;

const isRange = (rule: Rule): rule is Range => 'least' in rule;

/** A field may also say what a strict event says in one of the same name. */
const allowedTexts = new Map(
  Object.entries(textFields).map(([name, own]) => {
    const schemas = Object.values(strictEvents) as readonly Readonly<Record<string, Rule>>[];
    // Schemas that lack the field, or have a range for it, add no words.
    const others = schemas.flatMap((schema) => {
      const rule = schema[name];
      return rule && !isRange(rule) ? rule : [];
    });
    return [name, new Set<string>([...own, ...others])] as const;
  }),
);

function numberWithin(value: unknown, { least, most, isStrict }: Range): number | undefined {
  // Too small is wrong, but too large is cut down unless the range is strict: from 0 to 100, -1
  // and 2.5 give undefined and 250 gives 100.
  if (!Number.isInteger(value) || (value as number) < least) return undefined;
  if ((value as number) <= most) return value as number;
  return isStrict ? undefined : most;
}

/**
 * Eight lower-case hex digits: '0a1b2c3d' fits, '0A1B2C3D' doesn't.
 */
const isFlowId = (value: unknown) => typeof value === 'string' && /^[0-9a-f]{8}$/.test(value);

/** Of an open event, what may be told: a wrong value is left out. In the order of the vocabulary. */
export function openFields(event: string, given: Given, errorCode?: string): CheckedFields {
  const told: Record<string, Value> = {};
  const keep = (name: string, value: Value | undefined) => {
    // Fields without a value don't become members at all. The order of these calls is the order of
    // the fields in the result.
    if (value !== undefined) told[name] = value;
  };
  for (const [name, allowed] of allowedTexts) {
    const value = given[name];
    if (typeof value === 'string' && allowed.has(value)) keep(name, value);
  }
  for (const [name, range] of Object.entries(numberFields))
    keep(name, numberWithin(given[name], range));
  keep('error_code', errorCode);
  for (const name of ['parent_flow_id', 'flow_id'])
    if (isFlowId(given[name])) keep(name, given[name]);
  for (const [name, range] of Object.entries(lateNumberFields)) {
    // For `ms` an event may have its own limit, which replaces that of the range; the number is
    // then cut down to it.
    const most = name === 'ms' ? (longestMs[event] ?? range.most) : range.most;
    keep(name, numberWithin(given[name], { ...range, most }));
  }
  for (const name of flagFields) if (typeof given[name] === 'boolean') keep(name, given[name]);
  return told;
}

export const isStrictEvent = (event: UsageEvent): event is keyof typeof strictEvents =>
  Object.hasOwn(strictEvents, event);

/**
 * Looks at own members only, so that an inherited name such as 'toString' doesn't pass for an
 * event.
 */
export const isOpenEvent = (event: string): boolean => Object.hasOwn(openEvents, event);

/**
 * Checks fields that are right one by one but may not fit each other, such as an action that its
 * feature doesn't have. Needs `told` to have passed the schema first, and may change it.
 */
function belongsTogether(event: UsageEvent, told: Record<string, Value>): boolean {
  const within = (table: Readonly<Record<string, readonly string[]>>, key: Value, value: unknown) =>
    table[key as string]?.includes(value as string) ?? false;
  if (event === 'feature_use') return within(featureActions, told.feature!, told.action);
  if (event === 'setting_change') return within(settingValues, told.key!, told.value);
  if (event !== 'content_open' && event !== 'content_progress') return true;
  if (told.kind !== 'natal') return within(contentIds, told.kind!, told.id);
  // Natal content is told without its id, so there is no look into contentIds for it.
  delete told.id;
  return true;
}

/** Of a strict event all that is told, or nothing if any of it is wrong. */
export function strictFields(
  event: keyof typeof strictEvents,
  given: Given,
): CheckedFields | undefined {
  const schema = strictEvents[event] as Readonly<Record<string, Rule>>;
  // A field that the schema doesn't know voids the event, unless its value is undefined.
  if (Object.keys(given).some((name) => given[name] !== undefined && !schema[name]))
    return undefined;
  const told: Record<string, Value> = {};
  for (const [name, rule] of Object.entries(schema)) {
    const value = given[name];
    // Optional fields may be missing, but a given one is checked like the others, and a wrong
    // value voids the event.
    if (value === undefined && optionalFields.includes(name)) continue;
    const isNamed = !isRange(rule) && typeof value === 'string' && rule.includes(value);
    const checked = isRange(rule) ? numberWithin(value, rule) : isNamed ? value : undefined;
    if (checked === undefined) return undefined;
    told[name] = checked;
  }
  return belongsTogether(event, told) ? told : undefined;
}
