import { ArgumentError } from './argument-error.ts';

/**
 * JSON that is the same text on every device, whatever order the members were put in (RFC 8785):
 * hashes and ids are made of it.
 */
export function canonicalJson(value: unknown): string {
  const ordered = inOrder(value);
  return ordered === unordered ? piecedTogether(value) : JSON.stringify(ordered ?? null);
}

const unordered = Symbol('unordered');

/** Objects put numbers before all other names, and take one name for something else. */
const isOutOfOrder = (key: string): boolean => {
  const first = key.charCodeAt(0);
  return (first >= 48 && first <= 57) || key === '__proto__';
};

/**
 * A copy whose members stand in their order, which the engine writes many times faster than we would;
 * `unordered` where an object can't have them so.
 */
function inOrder(value: unknown): unknown {
  if (typeof value === 'number') return finite(value);
  if (value === null || typeof value !== 'object') return value;
  if (Array.isArray(value)) {
    const items = value.map(inOrder);
    return items.includes(unordered) ? unordered : items;
  }
  const members = value as Readonly<Record<string, unknown>>;
  const copy: Record<string, unknown> = {};
  // The default order compares UTF-16 units, which is the one asked for.
  for (const key of Object.keys(members).sort()) {
    const member = isOutOfOrder(key) ? unordered : inOrder(members[key]);
    if (member === unordered) return unordered;
    copy[key] = member;
  }
  return copy;
}

function finite(value: number): number {
  if (!Number.isFinite(value)) throw new ArgumentError('non_finite_json_number');
  return value;
}

function piecedTogether(value: unknown): string {
  if (typeof value === 'number') return JSON.stringify(finite(value));
  if (value === null || typeof value !== 'object') return JSON.stringify(value ?? null);
  if (Array.isArray(value)) return `[${value.map(piecedTogether).join(',')}]`;
  const members = Object.entries(value).filter(([, member]) => member !== undefined);
  const byKey = new Map(members);
  const keys = [...byKey.keys()].sort();
  return `{${keys.map((key) => `${JSON.stringify(key)}:${piecedTogether(byKey.get(key))}`).join(',')}}`;
}
