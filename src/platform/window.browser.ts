/*
 * Fakes the size and offset of the visual viewport in a real browser, and checks what the window
 * makes of them as keyboard height.
 */
import { expect, onTestFinished, test } from 'vitest';
import { browserWindow } from './window.ts';

test.each([
  { what: 'a keyboard', covers: 300, pushesUp: 0, hides: 300 },
  { what: 'a keyboard that has pushed the page up', covers: 300, pushesUp: 220, hides: 80 },
  { what: 'a bar of the browser', covers: 90, pushesUp: 0, hides: 0 },
])('$what hides $hides of the window', ({ covers, pushesUp, hides }) => {
  const field = document.createElement('input');
  document.body.append(field);
  // Without a focused field the height is 0, whatever is covered.
  field.focus();
  const seen = visualViewport!;
  const shows = { height: innerHeight - covers, offsetTop: pushesUp };
  // Own properties hide the prototype's getters; deleting them afterwards brings the real values
  // back.
  for (const [name, value] of Object.entries(shows))
    Object.defineProperty(seen, name, { value, configurable: true });
  onTestFinished(() => {
    field.remove();
    for (const name of Object.keys(shows)) Reflect.deleteProperty(seen, name);
    seen.dispatchEvent(new Event('resize'));
  });
  seen.dispatchEvent(new Event('resize'));
  // 300 covered less 220 pushed up leaves 80; 90 is within the 100 allowed for a bar, so it counts
  // as 0.
  expect(browserWindow.metrics.value.keyboardHeight).toBe(hides);
});
