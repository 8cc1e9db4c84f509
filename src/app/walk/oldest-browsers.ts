import tables, {
  type BrowserName,
  type CompatStatement,
  type Identifier,
} from '@mdn/browser-compat-data/forLegacyNode';

const oldestBrowsers: readonly (readonly [BrowserName, version: number])[] = [
  ['chrome_android', 111],
  ['firefox_android', 125],
  ['safari_ios', 16.4],
];

const numberOf = (version: string | false = false): number =>
  version ? Number(version.replace('≤', '')) : Number.POSITIVE_INFINITY;

const isEverywhere = ({ support }: CompatStatement): boolean =>
  oldestBrowsers.every(([browser, version]) =>
    [support[browser] ?? []]
      .flat()
      .some(
        ({ version_added, version_removed, flags, prefix, alternative_name }) =>
          numberOf(version_added) <= version &&
          numberOf(version_removed) > version &&
          !(flags || prefix || alternative_name),
      ),
  );

/** Each by its names from the outermost on, and after all that it has itself. */
const missingIn = (
  { __compat, ...parts }: Identifier,
  names: readonly string[] = [],
): readonly (readonly string[])[] => [
  ...Object.entries(parts).flatMap(([name, part]) => missingIn(part, [...names, name])),
  ...(__compat && !isEverywhere(__compat) ? [names] : []),
];

function forget(missing: readonly (readonly string[])[]): void {
  for (const names of missing) {
    // biome-ignore lint/suspicious/noExplicitAny: whatever has it
    const owner = names.slice(0, -1).reduce((box: any, name) => box?.[name], globalThis);
    const [name, isStatic] = names.at(-1)!.split('_static');
    const isGlobal = /^(Window|(Dedicated)?WorkerGlobalScope)$/.test(names[0]!);
    const places = isGlobal ? [globalThis] : [owner, isStatic === undefined && owner?.prototype];
    for (const place of places) Reflect.deleteProperty(Object(place), name!);
  }
}

/** A script that takes from a newer browser what one of the oldest lacks that run the app. */
export function forgetNewFunctions(): string {
  const missing = [tables.api, tables.javascript.builtins!].flatMap((table) => missingIn(table));
  return `(${forget})(${JSON.stringify(missing)});`;
}
