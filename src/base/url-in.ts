/** Nothing for what is no address. Older browsers can't tell beforehand whether it is one. */
export function urlIn(text: string): URL | undefined {
  try {
    return new URL(text);
  } catch {
    return undefined;
  }
}
