export type JsonObject = Readonly<Record<string, unknown>>;

/** Whether it has members; lists are no objects. */
export function isObject(value: unknown): value is JsonObject {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function objectIn(value: unknown): JsonObject | undefined {
  return isObject(value) ? value : undefined;
}

/** Nothing for what is no JSON. */
export function valueInText(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

/** The object that a text holds as JSON, if it does. */
export const objectInText = (text: unknown): JsonObject | undefined => objectIn(valueInText(text));

/** Nothing for an empty body, and for one that isn't JSON in UTF-8. */
export function valueInBytes(bytes: Uint8Array): unknown {
  try {
    return JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
  } catch {
    return undefined;
  }
}

/** The objects of a list; nothing else of it. */
export function objectsIn(value: unknown): readonly JsonObject[] {
  return Array.isArray(value) ? value.filter(isObject) : [];
}

/** Those in the list that a text holds as JSON. */
export const objectsInText = (text: unknown): readonly JsonObject[] => objectsIn(valueInText(text));

export function textOf(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

/** A text with more in it than blanks, without those around it. */
export function filledTextOf(value: unknown): string | undefined {
  return textOf(value)?.trim() || undefined;
}

/** The texts of a list; nothing else of it. */
export function textsOf(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.filter((element) => typeof element === 'string') : [];
}

export function numberOf(value: unknown): number | undefined {
  return typeof value === 'number' ? value : undefined;
}

export function integerOf(value: unknown): number | undefined {
  return Number.isSafeInteger(value) ? (value as number) : undefined;
}

/** As far from the epoch as a date can be. */
const dateLimitMs = 8.64e15;

/** Whether it is a number that a date can hold. */
export function isInstant(value: unknown): value is number {
  return typeof value === 'number' && Math.abs(value) <= dateLimitMs;
}

export function instantOf(value: unknown): number | undefined {
  return isInstant(value) ? value : undefined;
}
