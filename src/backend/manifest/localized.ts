import { type JsonObject, objectIn } from '#base/json.ts';

/** One value for each language, by the tag with which content is asked for. */
export type Localized<Value> = Readonly<Record<string, Value>>;

export function localizedIn<Value>(
  value: unknown,
  read: (ofLanguage: unknown) => Value | undefined,
): Localized<Value> {
  const entries = Object.entries(objectIn(value) ?? ({} as JsonObject)).flatMap(
    ([tag, ofLanguage]) => {
      const known = read(ofLanguage);
      return known === undefined ? [] : [[tag, known] as const];
    },
  );
  return Object.fromEntries(entries);
}

/** In the reader's language, else in English, else in Chinese. */
export const inLanguage = <Value>(values: Localized<Value>, tag: string): Value | undefined =>
  [tag, 'en', 'zh'].filter((each) => Object.hasOwn(values, each)).map((each) => values[each])[0];
