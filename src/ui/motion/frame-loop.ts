export type FrameStep = (nowMs: number) => boolean;

const steps = new Set<{ readonly call: FrameStep }>();
const pictures = new Set<() => void>();
let asked = 0;
let running = false;

/** One broken animation must not freeze the others. */
function guarded(call: () => boolean): boolean {
  try {
    return call();
  } catch (error) {
    reportError(error);
    return false;
  }
}

function runFrame(nowMs: number): void {
  asked = 0;
  running = true;
  for (const step of [...steps]) {
    if (steps.has(step) && !guarded(() => step.call(nowMs))) steps.delete(step);
  }
  for (const draw of [...pictures]) {
    pictures.delete(draw);
    guarded(() => {
      draw();
      return true;
    });
  }
  running = false;
  askForFrame();
}

function askForFrame(): void {
  if (running || asked !== 0 || steps.size + pictures.size === 0) return;
  asked = requestAnimationFrame(runFrame);
}

/**
 * Calls the step on every frame for as long as it returns true. All of the app's motion hangs on
 * this one loop, which rests when nothing moves. The call that comes back ends it early.
 */
export function everyFrame(call: FrameStep): () => void {
  const step = { call };
  steps.add(step);
  askForFrame();
  return () => {
    steps.delete(step);
  };
}

/**
 * Draws once, at the end of the running frame or of the next one, when everything that moves has
 * its new place. However often it is asked for, it draws once a frame.
 */
export function drawThisFrame(draw: () => void): () => void {
  pictures.add(draw);
  askForFrame();
  return () => {
    pictures.delete(draw);
  };
}

/** Runs once the next frame has been painted. */
export function afterNextFrame(call: () => void): () => void {
  let frames = 0;
  return everyFrame(() => {
    frames += 1;
    if (frames < 2) return true;
    call();
    return false;
  });
}
