/** What the work gives, or nothing once the limit has passed; the work itself goes on. */
export function withinMs<T>(work: Promise<T>, limitMs: number): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout>;
  const limit = new Promise<undefined>((resolve) => {
    timer = setTimeout(resolve, limitMs, undefined);
  });
  return Promise.race([work, limit]).finally(() => clearTimeout(timer));
}
