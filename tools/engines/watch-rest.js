// Runs first in the page, and tells when it has come to rest.
{
  const { requestAnimationFrame: request } = globalThis;
  const stillMs = 150;
  const longestMoveMs = 1500;
  const longestLoadMs = 15_000;
  let movedMs = 0;

  globalThis.requestAnimationFrame = (draw) =>
    request((frameMs) => {
      movedMs = performance.now();
      draw(frameMs);
    });

  const isLoading = () =>
    document.fonts.status === 'loading' ||
    [...document.images].some(({ complete, loading }) => !complete && loading !== 'lazy');
  const passing = () =>
    document
      .getAnimations()
      .filter(
        ({ playState, effect }) =>
          playState === 'running' && effect.getComputedTiming().endTime < Infinity,
      );
  const moves = () => performance.now() - movedMs < stillMs || passing().length > 0;

  /** Whether something is on its way, or waits for its turn to come. */
  globalThis.isCarried = (element) =>
    passing().some(({ effect }) => effect.target?.contains(element));

  /** Some pages always move: those have rested once any way to them must be over. */
  globalThis.rested = async () => {
    const startMs = performance.now();
    for (;;) {
      await new Promise((resolve) => setTimeout(resolve, 50));
      const passedMs = performance.now() - startMs;
      const isOver = passedMs > longestMoveMs || !moves();
      if (isOver && (passedMs > longestLoadMs || !isLoading())) return true;
    }
  };
}
