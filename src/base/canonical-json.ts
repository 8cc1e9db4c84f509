import { ArgumentError } from './argument-error.ts';

/**
 * JSON that is the same text on every device, whatever order the members were put in (RFC 8785):
 * hashes and ids are made of it.
 */
export function canonicalJson(value: unknown): string {
  if (typeof value === 'number') {
    if (!Number.isFinite(value)) throw new ArgumentError('non_finite_json_number');
    return JSON.stringify(value);
  }
  if (value === null || typeof value !== 'object') return JSON.stringify(value ?? null);
  if (Array.isArray(value)) return `[${value.map(canonicalJson).join(',')}]`;
  const members = Object.entries(value).filter(([, member]) => member !== undefined);
  // The default order compares UTF-16 units, which is the one asked for.
  const byKey = new Map(members);
  const keys = [...byKey.keys()].sort();
  return `{${keys.map((key) => `${JSON.stringify(key)}:${canonicalJson(byKey.get(key))}`).join(',')}}`;
}
