/*
 * Checks that trackDrag still hears a finger's moves and its end once the touched element is
 * removed.
 */
import { expect, test } from 'vitest';
import { trackDrag } from './track-drag.ts';

test('a drag goes on when what it began on has left the page', () => {
  const page = document.body.appendChild(document.createElement('div'));
  const row = page.appendChild(document.createElement('p'));
  const told: string[] = [];
  const stop = trackDrag(page, {
    accept: () => true,
    onMove: ({ x }) => told.push(`moved ${x}`),
    onEnd: ({ dragged }) => told.push(`ended ${dragged}`),
  });
  const send = (type: string, clientX: number) => {
    const touch = new Touch({ identifier: 1, target: row, clientX, clientY: 0 });
    const touches = type === 'touchend' ? [] : [touch];
    // A move that can't be cancelled would be refused as a drag, and the end is recognized by
    // changedTouches.
    const options = { touches, changedTouches: [touch], bubbles: true, cancelable: true };
    row.dispatchEvent(new TouchEvent(type, options));
  };
  send('touchstart', 0);
  // From here on events on the row no longer bubble to the page, so only listeners on the row
  // itself can hear them.
  row.remove();
  send('touchmove', 50);
  send('touchend', 50);
  expect(told).toEqual(['moved 50', 'ended true']);
  stop();
  page.remove();
});
