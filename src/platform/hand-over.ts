const keyPrefix = 'tessavel_handed_over_';

interface HandedOver {
  readonly give: () => unknown;
  /**
   * Phones end pages that nobody sees, and load them anew for who comes back: whether it is to be
   * there then, too.
   */
  readonly outlivesHiding: () => boolean;
}

const named = new Map<string, HandedOver>();

/** Names something that the next start should find if the app loads itself anew. */
export function handOver(
  name: string,
  give: () => unknown,
  { outlivesHiding = () => false }: Partial<Pick<HandedOver, 'outlivesHiding'>> = {},
): () => void {
  const handed = { give, outlivesHiding };
  named.set(name, handed);
  return () => {
    if (named.get(name) === handed) named.delete(name);
  };
}

/** Lays it down where only this tab finds it. */
function layDownOne(name: string, value: unknown): void {
  try {
    sessionStorage.setItem(keyPrefix + name, JSON.stringify(value));
  } catch {
    // Then the next start begins without it.
  }
}

let isRestarting = false;

/** The page is about to go, and the next start to come. */
export const isStartingAnew = (): boolean => isRestarting;

/** For a start that follows at once. */
export function layDown(): void {
  isRestarting = true;
  for (const [name, { give }] of named) layDownOne(name, give());
}

/** Who is still here when the page is seen again needs nothing of it, nor does a later start. */
export function followHiding(isHidden: boolean): void {
  // The page is hidden on its way out, too.
  if (isRestarting) return;
  for (const [name, { give, outlivesHiding }] of named)
    layDownOne(name, isHidden && outlivesHiding() ? give() : null);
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
