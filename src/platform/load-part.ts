type Load<Part> = () => Promise<Part>;

const loading = new WeakMap<Load<unknown>, Promise<unknown>>();
const loaded = new WeakMap<Load<unknown>, unknown>();

/** A part of the app if it is here. */
export const loadedPart = <Part>(load: Load<Part>): Part | undefined =>
  loaded.get(load) as Part | undefined;

/**
 * Loads a part of the app, once: a browser that is asked again draws some frames before it hands out
 * what it has. After a failure the next call tries again.
 */
export function loadPart<Part>(load: Load<Part>): Promise<Part> {
  const known = loading.get(load) as Promise<Part> | undefined;
  if (known) return known;
  const coming = load();
  loading.set(load, coming);
  coming.then(
    (part) => loaded.set(load, part),
    () => loading.delete(load),
  );
  return coming;
}

const serverAnswers = (): Promise<boolean> =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  );

/**
 * For people who try again. Some browsers don't: they remember that a file was lost until the page
 * is loaded anew. `startAnew` is called where only that can help.
 */
export async function loadPartAgain<Part>(load: Load<Part>, startAnew: () => void): Promise<Part> {
  try {
    return await loadPart(load);
  } catch (error) {
    if (await serverAnswers()) startAnew();
    throw error;
  }
}
