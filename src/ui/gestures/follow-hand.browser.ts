/*
 * Drives followHand with made-up touches and checks how one finger's way is shared between
 * scrolling content and a panel. Before each test the host is filled anew and following starts.
 * The pulled callbacks write to panelTop and isHeld, which the tests read after each move.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { followHand } from './follow-hand.ts';

const host = document.createElement('div');
let panelTop: number;
let isHeld: boolean;
let stop: () => void;

beforeEach(() => {
  panelTop = 0;
  host.style.cssText =
    'position: fixed; inset: 0 0 auto; height: 300px; overflow: auto; touch-action: none';
  // 700 pixels in a host of 300 leave 400 to scroll.
  host.innerHTML = '<div style="height: 700px"></div>';
  document.body.append(host);
  stop = followHand(host, {
    mayDrag: () => true,
    scroller: () => host,
    pulled: {
      begin() {
        isHeld = true;
      },
      dragBy(dy) {
        panelTop += dy;
      },
      end() {
        isHeld = false;
      },
    },
  });
});
afterEach(() => {
  stop();
  host.remove();
});

const touch = (type: string, clientY: number) => {
  const finger = new Touch({ identifier: 1, target: host, clientX: 100, clientY });
  const touches = type === 'touchend' ? [] : [finger];
  host.dispatchEvent(new TouchEvent(type, { touches, cancelable: true, bubbles: true }));
};

/** How far the content has scrolled and the panel has moved once a finger got to each place. */
function drag(...places: readonly number[]): [scrolled: number, panelTop: number][] {
  // At least two places are needed, as the second gives the direction of the first move. Its 5
  // pixels pass the 3 that start a drag and stay within the 12 that go uncounted, so a way from
  // 100 down is measured from 105.
  const [from = 0, ...rest] = places;
  touch('touchstart', from);
  // The first pixels only tell that it is a drag.
  touch('touchmove', from + Math.sign(rest[0]! - from) * 5);
  const seen = rest.map((y): [number, number] => {
    touch('touchmove', y);
    return [host.scrollTop, panelTop];
  });
  touch('touchend', 0);
  return seen;
}

test('one drag scrolls the content to its top, pulls the panel on, and goes back the same way', () => {
  // From 105 to 145 the content goes from 60 to 20. The next 60 pixels use up those 20 and give 40
  // to the panel. On the way back 100 pixels first bring the panel to 0.
  host.scrollTop = 60;
  expect(drag(100, 145, 205, 265, 165, 105)).toEqual([
    [20, 0],
    [0, 40],
    [0, 100],
    [0, 0],
    [60, 0],
  ]);
});

test('content scrolls to its end and leaves the panel where it is', () => {
  expect(drag(600, 395, 95)).toEqual([
    [200, 0],
    [400, 0],
  ]);
});

test('a panel is let go of when nobody follows the finger any more', () => {
  host.scrollTop = 0;
  touch('touchstart', 100);
  touch('touchmove', 105);
  touch('touchmove', 145);
  expect(isHeld).toBe(true);
  // Stopping in mid-drag has to call end itself, as no touchend has come.
  stop();
  expect(isHeld).toBe(false);
});
