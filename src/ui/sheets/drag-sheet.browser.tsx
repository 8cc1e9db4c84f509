/*
 * Runs the same kinds of finger tests against the real page root, layer stack and sheet, so that
 * the answer's promise and the removal of the layer are covered too. A helper opens a sheet, waits
 * until it has settled and pulls it down with finger 1. The tests then dismiss or close the layer
 * in the middle of that drag and go on touching. How far the sheet has come is read from where its
 * text stands on the screen.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { appLayers, type Layer } from '../pages/layer-stack.ts';
import { UiRoot } from '../pages/ui-root.tsx';
import { showPanelSheet } from './sheet-surface.tsx';

/** Opens a sheet and lays a finger on it, pulled down by a few pixels. */
async function pulledSheet() {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(
    <TextProvider text={text}>
      <UiRoot>{null}</UiRoot>
    </TextProvider>,
  );
  const answer = showPanelSheet<string>(<div style={{ height: 300 }}>A sheet</div>, {
    screen: 'askIntro',
  });
  // A finger laid on a sheet that still moves would catch it in its entry, and the tests would
  // start from another state.
  await expect.poll(() => appLayers.layers[0]?.phase).toBe('settled');
  // The touches go to the text inside the sheet and have to bubble, because the drag is tracked on
  // the panel around it.
  const target = page.getByText('A sheet').element();
  const fingers = new Map<number, number>();
  const touch = (type: string, finger: number, y: number) => {
    const touchOf = ([identifier, clientY]: [number, number]) =>
      new Touch({ identifier, target, clientX: 100, clientY });
    fingers.set(finger, y);
    const changedTouches = [touchOf([finger, y])];
    if (type === 'touchend') fingers.delete(finger);
    const touches = [...fingers].map(touchOf);
    const options = { touches, changedTouches, bubbles: true, cancelable: true };
    target.dispatchEvent(new TouchEvent(type, options));
  };
  touch('touchstart', 1, 500);
  touch('touchmove', 1, 510);
  touch('touchmove', 1, 530);
  // The stack doesn't know the type of the answer, so the cast restores the one given on opening.
  return { answer, touch, layer: appLayers.layers[0] as Layer<string> };
}

/**
 * Grows as the sheet goes down, so a larger value means less open.
 */
const top = () => page.getByText('A sheet').element().getBoundingClientRect().top;

/** Runs until the sheet has begun to leave by itself. */
async function leavingFrom(before: number): Promise<void> {
  // The exit lasts only a fraction of a second, hence the check at every millisecond. Without this
  // wait the next move could come before the exit had moved the sheet at all.
  await vi.waitUntil(() => top() > before, { interval: 1, timeout: 20_000 });
}

test('a sheet dismissed under a finger can be caught, and then be closed as ever', async () => {
  const { answer, touch, layer } = await pulledSheet();
  const before = top();
  layer.dismiss();
  await leavingFrom(before);
  touch('touchmove', 1, 535);
  touch('touchend', 1, 535);
  await expect.poll(() => appLayers.layers[0]?.phase).toBe('settled');
  // Escape must still work after the catch; the promise then gives undefined, as no value was
  // chosen.
  await userEvent.keyboard('{Escape}');
  await expect(answer).resolves.toBeUndefined();
  await expect.poll(() => appLayers.layers.length).toBe(0);
});

test('a sheet that has answered leaves the finger', async () => {
  const { answer, touch, layer } = await pulledSheet();
  const before = top();
  // Closing with a value gives the answer at once, so the moves that follow, though upward, must
  // not bring the sheet back.
  layer.close('yes');
  await leavingFrom(before);
  touch('touchmove', 1, 510);
  touch('touchend', 1, 510);
  await expect(answer).resolves.toBe('yes');
  // The answer and the removal are separate: the layer goes only once the exit has ended, so this
  // is waited for on its own.
  await expect.poll(() => appLayers.layers.length).toBe(0);
});

test('a sheet keeps to the finger that took it', async () => {
  const { touch } = await pulledSheet();
  const before = top();
  touch('touchstart', 2, 200);
  touch('touchmove', 2, 100);
  touch('touchend', 1, 530);
  touch('touchmove', 2, 400);
  // Finger 2 went from 100 down to 400 after finger 1 had let go. Had it taken over, the text
  // would stand lower than before.
  expect(top()).toBeLessThanOrEqual(before);
  touch('touchend', 2, 400);
  // The stack is shared by the tests, and each reads its first layer, so a sheet left open would
  // be taken for the next test's own.
  appLayers.closeAll();
  await expect.poll(() => appLayers.layers.length).toBe(0);
});
