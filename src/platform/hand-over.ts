const keyPrefix = 'tessavel_handed_over_';
const named = new Map<string, () => unknown>();

/** Names something that the next start should find if the app loads itself anew. */
export function handOver(name: string, give: () => unknown): () => void {
  named.set(name, give);
  return () => {
    if (named.get(name) === give) named.delete(name);
  };
}

/** Lays it all down where only this tab finds it. */
export function layDown(): void {
  for (const [name, give] of named) {
    try {
      sessionStorage.setItem(keyPrefix + name, JSON.stringify(give()));
    } catch {
      // Then the next start begins without it.
    }
  }
}

/** What the last start left under this name, once. */
export function takeHandedOver(name: string): unknown {
  try {
    const text = sessionStorage.getItem(keyPrefix + name);
    sessionStorage.removeItem(keyPrefix + name);
    return JSON.parse(text ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}
