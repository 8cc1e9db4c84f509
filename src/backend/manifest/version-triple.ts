export type VersionTriple = readonly [major: number, minor: number, patch: number];

/** "2.4.0", also with a build or a stage behind it: "2.4.0-beta.1", "2.4.0+57". */
export function parseVersionTriple(text: string): VersionTriple | undefined {
  const [, major, minor, patch] = /^(\d+)\.(\d+)\.(\d+)(?:[-+].*)?$/s.exec(text.trim()) ?? [];
  return patch === undefined ? undefined : [Number(major), Number(minor), Number(patch)];
}

/** Below zero where the first is the older one. What is no version is older than any. */
export function compareVersionTriples(a: string, b: string): number {
  const others = parseVersionTriple(b) ?? [0, 0, 0];
  const differences = (parseVersionTriple(a) ?? [0, 0, 0]).map(
    (part, place) => part - others[place]!,
  );
  return Math.sign(differences.find((difference) => difference !== 0) ?? 0);
}
