/*
 * Tests how the finger tracking and the sheet's motion work together, with a fake layer and a bare
 * panel instead of the real page. Each test begins with a sheet that finger 1 holds at nine tenths
 * open. It then sends more touches, makes the layer leave or ends the tracking, and looks at the
 * openness and at the calls the layer received.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { pause } from '#base/pause.ts';
import type { Layer, LayerPhase } from '../pages/layer-stack.ts';
import { dragSheet } from './drag-sheet.ts';
import { SheetMotion } from './sheet-motion.ts';

/** An open sheet, 400 high, that a finger has pulled down by a tenth. */
function pulledSheet() {
  // Holds just what the motion uses of a layer. Coming back has to change the phase too, because a
  // release does nothing while the layer is still leaving.
  const layer = {
    phase: 'settled' as LayerPhase,
    canReturn: true,
    comeBack: vi.fn(() => {
      layer.phase = 'settled';
    }),
    settle() {},
    gone: vi.fn(),
  };
  const sheet = new SheetMotion(layer as unknown as Layer);
  // Skips the way in: the sheet counts as fully open without any animation that the first touch
  // would catch.
  sheet.openness.jumpTo(1);
  const panel = document.body.appendChild(document.createElement('div'));
  panel.style.height = '400px';
  const stop = dragSheet(panel, sheet);
  onTestFinished(() => {
    stop();
    panel.remove();
  });

  // The fingers that are down, with their last height. A lifted finger is taken out before the
  // list of touches is built, yet still appears among the changed ones, as in a real touchend.
  const fingers = new Map<number, number>();
  const touchOf = ([identifier, clientY]: [number, number]) =>
    new Touch({ identifier, target: panel, clientX: 100, clientY });
  const touch = (type: string, finger: number, y: number) => {
    fingers.set(finger, y);
    const changedTouches = [touchOf([finger, y])];
    if (type === 'touchend') fingers.delete(finger);
    const touches = [...fingers].map(touchOf);
    panel.dispatchEvent(new TouchEvent(type, { touches, changedTouches, cancelable: true }));
  };
  touch('touchstart', 1, 100);
  touch('touchmove', 1, 140);
  // The finger went from 100 to 140, which is 40 of 400 pixels, so a tenth is gone.
  expect(sheet.openness.value).toBeCloseTo(0.9);

  // The phase is set before the motion is told, since the motion asks the layer for it when a
  // finger catches or releases the sheet.
  const leave = (canReturn: boolean) => {
    Object.assign(layer, { phase: 'leaving', canReturn });
    sheet.follow('leaving');
  };
  return { layer, openness: sheet.openness, touch, leave, stop };
}

test('a sheet dismissed under a finger is caught by it, and stays if let go near the top', async () => {
  const { layer, openness, touch, leave } = pulledSheet();
  leave(true);
  touch('touchmove', 1, 150);
  expect(layer.comeBack).toHaveBeenCalled();
  // A finger that rests flings nothing.
  await pause(150);
  touch('touchend', 1, 150);
  // Let go slowly and more than half open, the sheet springs back to 1.
  await expect.poll(() => openness.value).toBe(1);
  expect(layer.gone).not.toHaveBeenCalled();
});

test('a sheet that has answered leaves the finger', async () => {
  const { layer, touch, leave } = pulledSheet();
  // With no way back the catch fails, the moves are ignored and the exit runs to its end, which
  // calls gone once.
  leave(false);
  touch('touchmove', 1, 110);
  touch('touchend', 1, 110);
  await expect.poll(() => layer.gone.mock.calls.length).toBe(1);
});

test('a sheet keeps to the finger that took it', () => {
  const { openness, touch } = pulledSheet();
  touch('touchstart', 2, 20);
  // If this finger counted, its 280 pixels would take another 0.7 off the openness.
  touch('touchmove', 2, 300);
  expect(openness.value).toBeCloseTo(0.9);
  touch('touchend', 1, 140);
  touch('touchmove', 2, 350);
  // The first finger's release may already be springing the sheet back, so only a lower bound can
  // be checked.
  expect(openness.value).toBeGreaterThanOrEqual(0.9);
});

test('a sheet that can no longer be pulled, as on a phone that was turned, opens again', async () => {
  const { openness, stop } = pulledSheet();
  // Ending the tracking at 0.9 releases the sheet with speed 0 as if flung. As that speed isn't
  // downward, it opens.
  stop();
  await expect.poll(() => openness.value).toBe(1);
});
