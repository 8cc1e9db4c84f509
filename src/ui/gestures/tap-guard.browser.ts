/*
 * Plays taps on piled-up buttons and checks which of them guardTaps lets through. Each test starts
 * with an empty list of taps and a fresh guard, so no earlier tap counts as the first of two. The
 * buttons write their names to the list when a click reaches them, and a press is kept apart from
 * its click so that tests can change the page in between.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { pause } from '#base/pause.ts';
import { guardTaps } from './tap-guard.ts';

const taps: string[] = [];
beforeEach(() => {
  taps.length = 0;
  onTestFinished(guardTaps());
});

interface PileOptions {
  readonly isBack?: boolean;
  readonly stays?: boolean;
}

/** Buttons over one another, the last on top; each goes when it is tapped. */
function pile(names: readonly string[], { isBack = false, stays = false }: PileOptions = {}): void {
  for (const name of names) {
    const button = document.body.appendChild(document.createElement('button'));
    onTestFinished(() => button.remove());
    button.toggleAttribute('data-back', isBack);
    // All buttons share one square from 40 to 130 pixels, so a press at 80 hits the topmost.
    button.style.cssText = 'position: fixed; inset: 40px auto auto 40px; width: 90px; height: 90px';
    button.addEventListener('click', () => {
      taps.push(name);
      if (!stays) button.remove();
    });
  }
}

let fingers = 0;

/** Presses in the middle; the call that comes back is the click. */
function press(): () => void {
  // A new id for each press lets the guard match a click to its own press.
  fingers += 1;
  const place = { pointerId: fingers, clientX: 80, clientY: 80, bubbles: true, cancelable: true };
  // Looked up anew for the click, which so lands on whatever lies there by then.
  const hit = () => document.elementFromPoint(place.clientX, place.clientY)!;
  hit().dispatchEvent(new PointerEvent('pointerdown', { ...place, isPrimary: true }));
  // With a detail of 0 the guard would take the click for one by key and let it pass.
  return () => hit().dispatchEvent(new PointerEvent('click', { ...place, detail: 1 }));
}

/** Quicker than any machine: the second tap comes in the same moment. */
const tap = () => press()();

test('the second of two quick taps never hits what lay behind, a later one does', async () => {
  pile(['cast', 'city']);
  tap();
  tap();
  expect(taps).toEqual(['city']);
  // Longer than the 500 ms in which a second tap is held to the first one's control.
  await pause(700);
  tap();
  expect(taps).toEqual(['city', 'cast']);
});

test('Back may be tapped in a row', () => {
  pile(['below', 'above'], { isBack: true });
  tap();
  tap();
  expect(taps).toEqual(['above', 'below']);
});

test('what stays where it is answers every tap', () => {
  pile(['digit'], { stays: true });
  tap();
  tap();
  expect(taps).toEqual(['digit', 'digit']);
});

test('a press that brings something up doesn’t tap it when it ends', () => {
  pile(['plate']);
  const click = press();
  pile(['card']);
  click();
  expect(taps).toEqual([]);
});

test('a second press that a busy page hears of before the first click taps nothing else', () => {
  pile(['cast', 'city']);
  // Both presses begin on "city". The first click removes it, so the second lands on "cast", where
  // its press did not begin.
  const clicks = [press(), press()];
  for (const click of clicks) click();
  expect(taps).toEqual(['city']);
});

test('beside a finger that has scrolled, another one taps', () => {
  press();
  // This makes the guard forget the press. Otherwise the click with the unknown id 99 would be
  // matched to it and blocked, as it began elsewhere.
  document.body.dispatchEvent(
    new PointerEvent('pointercancel', { pointerId: fingers, bubbles: true }),
  );
  pile(['tab']);
  const click = new PointerEvent('click', { pointerId: 99, detail: 1, bubbles: true });
  document.querySelector('button')!.dispatchEvent(click);
  expect(taps).toEqual(['tab']);
});
