import { browserLifecycle } from '#platform/lifecycle.ts';

/**
 * A phone short of memory may take a canvas away and give back a blank one: then this calls. Safari
 * doesn't tell, but does it only while nobody looks, so there each return counts. The call that comes
 * back ends it.
 */
export function whenBlank(canvas: HTMLCanvasElement, draw: () => void): () => void {
  if ('oncontextrestored' in canvas) {
    canvas.addEventListener('contextrestored', draw);
    return () => canvas.removeEventListener('contextrestored', draw);
  }
  const { state } = browserLifecycle;
  return state.listen(() => {
    if (state.value === 'resumed') draw();
  });
}
