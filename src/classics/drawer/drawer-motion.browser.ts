import { expect, onTestFinished, test, vi } from 'vitest';
import type { Layer, LayerPhase } from '#ui/pages/layer-stack.ts';
import { DrawerMotion } from './drawer-motion.ts';

/**
 * In a window 800 high without a preferred height: 0.45 * 800.
 */
const peek = 360;

/** A drawer at rest in a window 800 high, with a long text scrolled by 500. */
async function restingDrawer() {
  const layer = {
    phase: 'coming' as LayerPhase,
    canReturn: true,
    comeBack: () => {
      layer.phase = 'settled';
    },
    settle: () => {
      layer.phase = 'settled';
    },
    // In the app the frame passes the new phase on to the motion; here the layer does it at once.
    dismiss: () => {
      layer.phase = 'leaving';
      motion.follow('leaving');
    },
    gone: vi.fn(),
  };
  const motion = new DrawerMotion(layer as unknown as Layer);
  const text = document.body.appendChild(document.createElement('div'));
  text.style.cssText = 'height: 800px; overflow: auto';
  text.innerHTML = '<div style="height: 4000px"></div>';
  text.scrollTop = 500;
  motion.text = text;
  // The size comes first, since the entrance needs the height and the rest.
  motion.resize(800);
  motion.follow('coming');
  onTestFinished(() => {
    motion.dispose();
    text.remove();
  });
  // The layer settles only after the entrance has arrived.
  await expect.poll(() => layer.phase).toBe('settled');
  expect(motion.offset.value).toBe(peek);
  /** Where on the screen the text begins. */
  const textTop = () => motion.offset.value - text.scrollTop;
  return { layer, motion, text, textTop };
}

test('the drawer rises and sinks around a text that stands still', async () => {
  const { motion, text, textTop } = await restingDrawer();
  const before = textTop();
  motion.begin(false);
  // The offset goes 360, 260, 160, 200 and the scroll position 500, 400, 300, 340, so the text's
  // top stays at -140.
  for (const dy of [-100, -100, 40]) {
    motion.dragBy(dy);
    expect(textTop()).toBe(before);
  }
  // From 200 an upward speed above 300 opens the drawer fully.
  motion.end(-400);
  await expect.poll(() => motion.isOpen).toBe(true);
  await expect.poll(() => motion.offset.isAnimating).toBe(false);
  expect(textTop()).toBe(before);

  text.scrollTop = 0;
  // A pull that began in the text doesn't hold it still, so its scroll position stays 0. Let go at
  // 200, past 40% of 360, the drawer goes to its rest.
  motion.begin(true);
  motion.dragBy(200);
  expect(text.scrollTop).toBe(0);
  motion.end(0);
  await expect.poll(() => motion.offset.value).toBe(peek);
  expect(text.scrollTop).toBe(0);
});

test('a drawer that was closed under a finger leaves it, and is caught by the next one', async () => {
  const { layer, motion } = await restingDrawer();
  motion.begin(false);
  layer.dismiss();
  // The dismissal has ended the hold, so this pull and the end after it are ignored.
  motion.dragBy(-50);
  expect(motion.offset.value).toBe(peek);
  motion.end(0);

  motion.begin(false);
  motion.dragBy(20);
  motion.end(0);
  await expect.poll(() => motion.offset.isAnimating).toBe(false);
  expect(layer.phase).toBe('settled');
  expect(layer.gone).not.toHaveBeenCalled();

  motion.begin(false);
  motion.dragBy(20);
  // At 380, below the rest, a speed over 600 closes.
  motion.end(700);
  await expect.poll(() => layer.gone.mock.calls.length).toBe(1);
  expect(motion.offset.value).toBe(800);
});
