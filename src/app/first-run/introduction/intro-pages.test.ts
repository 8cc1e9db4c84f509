/*
 * Drives the pages with a clock that moves in the tests alone, and checks what the view shows and
 * what is told. A helper builds the pages, begins them and hands out `pass`, which moves the time
 * and calls `advance` for each frame. Turns and presses fall due only inside `advance`, so a test
 * has to let time pass before it looks for them. The last cases check the drag rule by itself.
 */
import { expect, test, vi } from 'vitest';
import { IntroPages, type IntroStep, pagesTurned } from './intro-pages.ts';

function openIntro({ isReduced = false, steps = ['cast', 'read_ask', 'record'] } = {}) {
  let nowMs = 0;
  const told: string[] = [];
  const onDone = vi.fn();
  const pages = new IntroPages({
    steps: steps as IntroStep[],
    now: () => nowMs,
    isReduced: () => isReduced,
    tell: (...words) => told.push(words.filter((word) => word !== undefined).join(' ')),
    onDone,
  });
  /** Frame by frame, as a phone draws. */
  const pass = (ms: number) => {
    // The last step is cut short, so `pass(130)` ends at exactly 130, after a step of 2.
    for (const endMs = nowMs + ms; nowMs < endMs; ) {
      nowMs = Math.min(endMs, nowMs + 16);
      pages.advance();
    }
  };
  pages.begin();
  return { pages, pass, told, onDone, view: () => pages.view.value };
}

test('a page that plays is left at once, and a finished one after a press', () => {
  const { pages, pass, view, told } = openIntro();
  pass(1000);
  pages.next();
  expect(view()).toMatchObject({ page: 1, outgoing: 0, runs: ['running', 'waiting', 'waiting'] });
  // The new page starts at the first frame 120 ms or more after the turn, here at 1128.
  pass(130);
  expect(view().runs[1]).toBe('running');
  pass(300);
  expect(view()).toMatchObject({ outgoing: undefined, runs: ['complete', 'running', 'waiting'] });

  // At 3630 the second page is at 2502, past its 2300, so the first call presses and the second is
  // ignored.
  pass(2200);
  pages.next();
  pages.next();
  expect(view()).toMatchObject({ page: 1, pressed: 1 });
  pass(210);
  expect(view()).toMatchObject({ page: 2, pressed: undefined, outgoing: 1 });
  // The second `next` is told when the press ends: 2838 ms after the page was shown, rounded down
  // to 2.
  expect(told).toEqual([
    'cast shown',
    'cast next 1',
    'read_ask shown',
    'read_ask next 2',
    'record shown',
  ]);
});

test('quick taps and a way back leave no page half shown', () => {
  const { pages, pass, view } = openIntro();
  pass(100);
  pages.next();
  pages.next();
  expect(view()).toMatchObject({ page: 2, outgoing: 1 });
  pass(50);
  pages.goToPage(1);
  // Each turn first ends the one before it, so the first page is complete already and doesn't play
  // again.
  pages.goToPage(0);
  pass(500);
  expect(view()).toMatchObject({ page: 0, outgoing: undefined });
  expect(pages.msOf(0)).toBe(3200);
  expect(pages.advance()).toBe(false);
});

test('it ends once, whatever comes after', () => {
  const { pages, pass, told, onDone, view } = openIntro({ steps: ['cast', 'record'] });
  pass(2500);
  pages.finish('skipped');
  pages.finish('entered');
  pages.next();
  expect(onDone).toHaveBeenCalledOnce();
  expect(view()).toMatchObject({ page: 0, isFinished: true });
  expect(told).toEqual(['cast shown', 'cast skipped 2']);
});

test('with less motion a page is there after a moment, and nothing is pressed', () => {
  const { pages, pass, view } = openIntro({ isReduced: true });
  pass(160);
  expect(view()).toMatchObject({ runs: ['complete', 'waiting', 'waiting'], hasControls: true });
  pass(4000);
  pages.next();
  expect(view()).toMatchObject({ page: 1, pressed: undefined });
});

test.each([
  [{ way: -40, velocity: -700 }, 1],
  [{ way: -40, velocity: -300 }, 0],
  [{ way: -60, velocity: 0 }, 1],
  [{ way: 60, velocity: -900 }, -1],
  [{ way: 0, velocity: 0 }, 0],
] as const)('a drag of %o turns %i pages', (drag, turned) => {
  expect(pagesTurned(drag, false)).toBe(turned);
  // `toBe` tells -0 from 0, so a zero is not negated.
  expect(pagesTurned(drag, true)).toBe(turned === 0 ? 0 : -turned);
});
