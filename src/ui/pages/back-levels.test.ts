/*
 * Runs BackLevels against a simulated browser and compares which levels closed, and in what order,
 * with the history depth that results. Each test opens levels through the helper, moves the
 * browser or calls the class, and lets fake time pass so that settling and the delayed answers can
 * happen. Both sides keep a depth of their own, which agree again only after a move has been
 * answered, so the checks come after a pause.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { HistoryMove, PageHistory } from '#platform/page-history.ts';
import { type BackLevel, BackLevels } from './back-levels.ts';

/** A browser: it moves a moment after it was told to, and passes over untouched entries. */
class FakeBrowser implements PageHistory {
  depth = 0;
  /**
   * The highest depth that can still be reached by going forward; a push cuts it back to the new
   * entry, as a real history drops what lay ahead.
   */
  furthest = 0;
  left = false;
  touched = true;
  answerMs = 5;
  #onMove: (move: HistoryMove) => void = () => {};
  #onTouch: (() => void) | undefined;

  /**
   * Works whether the page was touched or not, so a level that should wait for a touch shows up as
   * a depth that rose too early.
   */
  push() {
    this.depth += 1;
    this.furthest = this.depth;
  }
  go(steps: number) {
    // The range is checked when the move lands, not when it is asked for, so two moves under way
    // at once add up.
    setTimeout(() => {
      // Going below 0 marks the app as left and tells the listener nothing; going past the
      // furthest entry does nothing at all.
      if (this.depth + steps < 0) this.left = true;
      if (this.depth + steps < 0 || this.depth + steps > this.furthest) return;
      this.depth += steps;
      this.#onMove({ depth: this.depth, alreadyMoved: false });
    }, this.answerMs);
  }
  listen(onMove: (move: HistoryMove) => void) {
    this.#onMove = onMove;
    return () => {};
  }
  wasTouched() {
    return this.touched;
  }
  onNextTouch(call: () => void) {
    this.#onTouch = call;
    return () => {
      this.#onTouch = undefined;
    };
  }
  touch() {
    this.touched = true;
    this.#onTouch?.();
  }
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/**
 * Long enough for the start callback at 20 ms, the settle timer, and a move with the correcting
 * move after it, at 5 ms each.
 */
const pause = () => vi.advanceTimersByTime(50);

const startMs = 20;

function setUp(depth = 0) {
  const browser = new FakeBrowser();
  // Set before BackLevels is made, since its constructor reads the depth once; a depth above 0
  // stands for entries left from before a reload.
  browser.depth = depth;
  browser.furthest = depth;
  const levels = new BackLevels(browser, (call) => setTimeout(call, startMs));
  const closed: string[] = [];
  // The answer of `stays` is asked for at each attempt, so a test can change its mind between two
  // steps back. A refusal isn't noted in `closed`.
  const open = (name: string, stays = () => false): BackLevel => {
    const level = {
      leave() {
        if (stays()) return false;
        closed.push(name);
        return true;
      },
    };
    levels.open(level);
    return level;
  };
  return { browser, levels, closed, open };
}

describe('going back', () => {
  it('takes one level at a time, by the browser and by Escape alike', () => {
    const { browser, levels, closed, open } = setUp();
    for (const name of ['page', 'other page', 'sheet', 'second sheet']) open(name);
    pause();
    expect(browser.depth).toBe(4);
    browser.go(-1);
    pause();
    // Here the level goes first and the entry after it: 2 levels against depth 3 make the class
    // step back by 1, and that answer must not close another level.
    levels.back();
    pause();
    expect(closed).toEqual(['second sheet', 'sheet']);
    expect(browser.depth).toBe(2);
    // One move of 2 closes two levels, the top one first.
    browser.go(-2);
    pause();
    expect(closed).toEqual(['second sheet', 'sheet', 'other page', 'page']);
    expect([browser.depth, levels.back()]).toEqual([0, false]);
  });

  it('gives a page that stays its own entry back', () => {
    const { browser, closed, open } = setUp();
    let unsaved = true;
    open('page');
    open('form', () => unsaved);
    pause();
    browser.go(-1);
    pause();
    // The browser lands on 1, the form refuses, and the class goes forward by 1 to reach 2 again.
    expect([closed, browser.depth]).toEqual([[], 2]);
    unsaved = false;
    browser.go(-1);
    pause();
    expect([closed, browser.depth]).toEqual([['form'], 1]);
  });

  it('needs no further entry when one thing makes room for another', () => {
    const { browser, levels, open } = setUp();
    const go = vi.spyOn(browser, 'go');
    const sheet = open('sheet');
    pause();
    // Both calls fall before the settle timer runs, so it finds one level and depth 1 and has
    // nothing to do.
    levels.remove(sheet);
    open('page');
    pause();
    expect([browser.depth, go.mock.calls.length]).toEqual([1, 0]);
  });
});

describe('entries', () => {
  it('has one for a page before that has been drawn', async () => {
    const { browser, open } = setUp();
    open('page');
    await Promise.resolve();
    expect(browser.depth).toBe(1);
  });

  it('waits for a touch before it adds one', () => {
    const { browser, closed, open } = setUp();
    open('page');
    pause();
    browser.touched = false;
    open('notice that opens by itself');
    pause();
    expect(browser.depth).toBe(1);
    // The touch only starts the settle timer; the pause after it lets the second entry be added.
    browser.touch();
    pause();
    expect(browser.depth).toBe(2);
    browser.go(-1);
    pause();
    expect(closed).toEqual(['notice that opens by itself']);
  });

  it('closes what has no entry yet first, and keeps the entry of the page below', () => {
    const { browser, closed, open } = setUp();
    open('page');
    pause();
    browser.touched = false;
    open('notice');
    pause();
    browser.go(-1);
    pause();
    // With 2 levels and 1 entry, a step back to 0 closes the notice, and the page left over has
    // the class go forward to 1.
    expect([closed, browser.depth]).toEqual([['notice'], 1]);
    browser.go(-1);
    pause();
    expect([closed, browser.depth]).toEqual([['notice', 'page'], 0]);
  });

  it('leaves none over from before a reload', () => {
    // No level opens, so once the start callback has run the class goes back by 3.
    const { browser } = setUp(3);
    pause();
    expect(browser.depth).toBe(0);
    browser.go(-1);
    pause();
    expect(browser.left).toBe(true);
  });

  it('keeps that of a page which opens again after a reload', () => {
    const { browser, closed, open } = setUp(2);
    browser.touched = false;
    open('question');
    pause();
    // One level against two old entries: one is given up and the other is kept, with no push
    // needed.
    expect(browser.depth).toBe(1);
    browser.go(-1);
    pause();
    expect([closed, browser.depth, browser.left]).toEqual([['question'], 0, false]);
  });

  it('steps back when the user goes forward to something closed', () => {
    const { browser, open } = setUp();
    open('page');
    pause();
    browser.go(-1);
    pause();
    // Nothing is open any more, so arriving at 1 is answered with a step back to 0.
    browser.go(1);
    pause();
    expect(browser.depth).toBe(0);
  });

  it("doesn't leave the app when the user goes forward while it steps back itself", () => {
    const { browser, levels, open } = setUp();
    open('page');
    open('sheet');
    pause();
    browser.go(-1);
    pause();
    // The forward move lands first, at 2, while the class's own step back is still pending. That
    // step then lands at 1, and only after it does the class ask for one more. Sending another at
    // once would have gone below 0.
    browser.go(1);
    levels.back();
    pause();
    expect([browser.depth, browser.left]).toEqual([0, false]);
  });

  it("doesn't step back twice when a busy browser takes long to answer", () => {
    const { browser, levels, open } = setUp();
    open('page');
    pause();
    browser.answerMs = 4000;
    levels.back();
    // Goes past both the answer at 4 seconds and the 10 second limit after which a move counts as
    // unanswered; a second step from depth 0 would set `left`.
    vi.advanceTimersByTime(12_000);
    expect([browser.depth, browser.left]).toEqual([0, false]);
  });
});
