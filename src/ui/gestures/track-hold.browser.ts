/*
 * Checks with a made-up mouse that trackHold counts a real hold, but not a short press whose end
 * is heard late.
 */
import { expect, onTestFinished, test } from 'vitest';
import { pause } from '#base/pause.ts';
import { trackHold } from './track-hold.ts';

/** Something that can be held, and how often it was. */
function holdable() {
  const element = document.body.appendChild(document.createElement('div'));
  const told = { holds: 0 };
  const stop = trackHold(element, {
    onHold: () => {
      told.holds += 1;
      return true;
    },
    onMove() {},
    onEnd() {},
  });
  onTestFinished(() => {
    stop();
    element.remove();
  });
  const send = (type: string) =>
    element.dispatchEvent(new PointerEvent(type, { pointerType: 'mouse', bubbles: true }));
  return { told, down: () => send('pointerdown'), up: () => send('pointerup') };
}

test('a tap on a busy page, which hears of its end too late, is no hold', async () => {
  const { told, down, up } = holdable();
  down();
  // Due just after the 500 ms of a hold. The loop blocks the page for 700, so both are overdue
  // when it ends, and the release still has to win.
  setTimeout(up, 510);
  const freeMs = performance.now() + 700;
  while (performance.now() < freeMs);
  await pause(300);
  expect(told.holds).toBe(0);

  down();
  await pause(900);
  up();
  expect(told.holds).toBe(1);
});
