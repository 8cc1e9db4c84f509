export type TakeTurn = <T>(work: () => Promise<T>) => Promise<T>;

/** Gives each piece of work its turn once the one before is through, be it well or badly. */
export function turns(): TakeTurn {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const turn = last.then(work);
    last = turn.catch(() => {});
    return turn;
  };
}
