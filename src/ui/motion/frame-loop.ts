export type FrameStep = (nowMs: number) => boolean;

const steps = new Set<{ readonly call: FrameStep }>();
let asked = 0;

function runFrame(nowMs: number): void {
  asked = 0;
  for (const step of [...steps]) {
    if (!steps.has(step)) continue;
    let goesOn = false;
    try {
      goesOn = step.call(nowMs);
    } catch (error) {
      // One broken animation must not freeze the others.
      reportError(error);
    }
    if (!goesOn) steps.delete(step);
  }
  askForFrame();
}

function askForFrame(): void {
  if (steps.size > 0 && asked === 0) asked = requestAnimationFrame(runFrame);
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
