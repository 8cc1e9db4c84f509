import type { Lifecycle } from '#platform/lifecycle.ts';

/** Not every browser tells how sharing ended: being back in the app has to do. */
export function untilBack<Result>(
  sharing: Promise<Result>,
  { state }: Pick<Lifecycle, 'state'>,
  whenBack: Result,
): Promise<Result> {
  let stop = () => {};
  const isBack = new Promise<Result>((resolve) => {
    let wasAway = false;
    stop = state.listen(() => {
      if (state.value !== 'resumed') wasAway = true;
      else if (wasAway) setTimeout(() => resolve(whenBack), 1000);
    });
  });
  return Promise.race([sharing, isBack]).finally(stop);
}
