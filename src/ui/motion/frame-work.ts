import { everyFrame } from './frame-loop.ts';

/**
 * Tells how long the device works on each frame, whatever the rate of its screen. The call that
 * comes back ends it.
 */
export function watchFrameWork(onFrame: (workMs: number) => void): () => void {
  const painted = new MessageChannel();
  let startMs = 0;
  const stopFrames = everyFrame(() => {
    startMs = performance.now();
    // A message sent in a frame arrives when the frame has been drawn.
    painted.port2.postMessage(undefined);
    return true;
  });
  painted.port1.onmessage = () => onFrame(performance.now() - startMs);
  return () => {
    stopFrames();
    painted.port1.close();
  };
}
