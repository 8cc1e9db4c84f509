export type JsonObject = Readonly<Record<string, unknown>>;

/** The value, if it is an object with members. */
export function objectIn(value: unknown): JsonObject | undefined {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as JsonObject)
    : undefined;
}

function valueInText(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

/** The object that a text holds as JSON, if it does. */
export const objectInText = (text: unknown): JsonObject | undefined => objectIn(valueInText(text));

/** The objects in the list that a text holds as JSON; nothing else of it. */
export function objectsInText(text: unknown): readonly JsonObject[] {
  const list = valueInText(text);
  return (Array.isArray(list) ? list : []).filter((element) => objectIn(element));
}

export function textOf(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}

/** The texts of a list; nothing else of it. */
export function textsOf(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.filter((element) => typeof element === 'string') : [];
}

export function numberOf(value: unknown): number | undefined {
  return typeof value === 'number' ? value : undefined;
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
