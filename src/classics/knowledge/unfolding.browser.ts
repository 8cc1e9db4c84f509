/*
 * Runs Unfolding in a real browser and measures how far the element after the answer stands below
 * the scroller's upper edge. One test turns the answer while it is still moving; the other samples
 * that distance frame by frame while a page scrolled to its end gets shorter.
 */
import { expect, onTestFinished, test } from 'vitest';
import { Unfolding } from './unfolding.ts';

const answerHeight = 300;

/** A page 400 high, with an edge over its text: a folded answer between what is above and below it. */
function page(below: number) {
  const scroller = document.body.appendChild(document.createElement('div'));
  scroller.style.cssText = 'height: 400px; overflow: auto; overflow-anchor: none';
  scroller.innerHTML = `<div></div><div data-page>
    <div style="height: 300px"></div>
    <div data-part><div style="overflow: clip"><div style="height: ${answerHeight}px"></div></div></div>
    <div data-below style="height: ${below}px"></div>
  </div>`;
  onTestFinished(() => scroller.remove());
  const unfolding = new Unfolding(
    scroller.querySelector('[data-part]')!,
    scroller.querySelector('[data-page]')!,
    false,
  );
  const next = scroller.querySelector('[data-below]')!;
  const top = () => next.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
  const atRest = () => expect.poll(() => scroller.getAnimations({ subtree: true }).length).toBe(0);
  return { scroller, unfolding, top, atRest };
}

test('an answer pushes down what follows, and one that is closed on its way folds again', async () => {
  const { unfolding, top, atRest } = page(800);
  unfolding.turn(true);
  // The answer already has its full height here, but its followers start 300 higher by
  // translation, so they still seem to stand at 300.
  expect(top()).toBeCloseTo(300);
  await atRest();
  expect(top()).toBe(300 + answerHeight);

  // The first turn starts the closing, and the other two reverse the running animations, so it
  // ends folded.
  unfolding.turn(false);
  unfolding.turn(true);
  unfolding.turn(false);
  await atRest();
  expect(top()).toBe(300);
});

test('a page whose end is in sight sinks without a jump as an answer closes', async () => {
  const { scroller, unfolding, top, atRest } = page(200);
  unfolding.turn(true);
  await atRest();
  // The content is 300 + 300 + 200 = 800 high in a box of 400, so the browser limits this to 400,
  // and the follower stands at 600 − 400 = 200. Folded, 500 remain: the scroll place drops to 100,
  // and 300 − 100 is 200 again.
  scroller.scrollTop = 1000;
  unfolding.turn(false);
  const tops = [top()];
  while (scroller.getAnimations({ subtree: true }).length > 0) {
    await new Promise(requestAnimationFrame);
    tops.push(top());
  }
  expect(tops[0]).toBeCloseTo(200);
  expect(tops.at(-1)).toBeCloseTo(200);
  expect(Math.max(...tops) - Math.min(...tops)).toBeLessThan(1);
});
