/*
 * Sends made-up touches to two buttons and records the clicks that tapForEachFinger makes of them.
 */
import { expect, test } from 'vitest';
import { tapForEachFinger } from './tap-for-each-finger.ts';

test('fingers that are down together tap each, and one alone is left to the browser', () => {
  const pad = document.body.appendChild(document.createElement('div'));
  pad.innerHTML = '<button>1</button><button>2</button>';
  const keys = [...pad.querySelectorAll('button')];
  const typed: (string | null)[] = [];
  pad.addEventListener('click', ({ target }) => typed.push((target as Element).textContent));
  const touchOn = (key: number) => {
    const target = keys[key]!;
    // The finger must lie inside its button, since the click is made only if the button is still
    // found at that point.
    const { left, top } = target.getBoundingClientRect();
    return new Touch({ identifier: key, target, clientX: left + 5, clientY: top + 5 });
  };
  const send = (type: string, changed: number, down: number[]) =>
    keys[changed]!.dispatchEvent(
      new TouchEvent(type, {
        touches: down.map(touchOn),
        changedTouches: [touchOn(changed)],
        bubbles: true,
        cancelable: true,
      }),
    );
  const stop = tapForEachFinger(pad);

  send('touchstart', 0, [0]);
  send('touchend', 0, []);
  // Made-up touches cause no clicks of their own, so one here would come from the code under test.
  expect(typed).toEqual([]);

  send('touchstart', 0, [0]);
  send('touchstart', 1, [0, 1]);
  send('touchend', 0, [1]);
  // The last finger still taps although no other is left: both were noted when the second came
  // down.
  send('touchend', 1, []);
  expect(typed).toEqual(['1', '2']);
  stop();
  pad.remove();
});
