/*
 * Runs DeskState on Vitest's fake timers, with a clock that reads the faked Date.now, so that
 * timers and clock advance together. The tests start from an unfolded desk, change its conditions
 * with follow or touch it, let time pass and read the published view.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type DeskConditions, DeskState } from './desk-state.ts';

const minuteMs = 60_000;
const folded: DeskConditions = {
  isFolded: true,
  isInFront: true,
  isAllowed: true,
  keepsAwake: true,
};
/**
 * The phone is unfolded here, so the desk is closed; it is the home screen that is open.
 */
const open: DeskConditions = { ...folded, isFolded: false };

function openDesk() {
  const screen: boolean[] = [];
  const desk = new DeskState({
    clock: { now: () => Date.now() },
    wakeLock: {
      keepScreenOn(isWanted) {
        // Only changes are recorded, starting from false, because the desk repeats its wish with
        // each update. One hold and one release thus read as [true, false].
        if (isWanted !== (screen.at(-1) ?? false)) screen.push(isWanted);
      },
    },
  });
  desk.follow(open);
  return { desk, screen, view: () => desk.view.value };
}

// Twenty seconds past the minute, which leaves 40,000 ms until the face is due to change.
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 2, 25, 7, 40, 20) }));
afterEach(() => void vi.useRealTimers());

test('the face comes with the posture, gives way to a tap, and comes again when nobody touches', () => {
  const { desk, view } = openDesk();
  desk.follow(folded);
  expect([view().controls, view().isCovered]).toEqual(['hiding', true]);
  vi.advanceTimersByTime(240);
  expect(view().controls).toBe('hidden');

  desk.tapFace();
  expect([view().controls, view().isCovered]).toEqual(['revealing', false]);
  // The ten seconds have run since the tap, so without the touch below the controls would go one
  // second later.
  vi.advanceTimersByTime(9000);
  expect(view().controls).toBe('expanded');
  desk.touch();
  vi.advanceTimersByTime(9999);
  expect(view().isCovered).toBe(false);
  vi.advanceTimersByTime(1);
  expect(view().isCovered).toBe(true);

  desk.follow(open);
  expect([view().controls, view().isOpen]).toEqual(['expanded', false]);
  // Unfolding has to stop the timers of the controls, the minute and the half-hour alike.
  expect(vi.getTimerCount()).toBe(0);
});

test('the face stays under an open switcher, which goes when the desk does', () => {
  const { desk, view } = openDesk();
  desk.follow(folded);
  desk.openSwitcher();
  vi.advanceTimersByTime(minuteMs);
  expect([view().isSwitcherOpen, view().isCovered]).toEqual([true, true]);
  // The posture stays the same, so it is the change of permission alone that closes the switcher.
  desk.follow({ ...folded, isAllowed: false });
  desk.follow(folded);
  expect(view().isSwitcherOpen).toBe(false);
});

test('a fade that nobody sees ends at once, and nothing runs until the app is in front again', () => {
  const { desk, view } = openDesk();
  desk.follow(folded);
  // No time has passed since the folding, so the fade is still under way when the app leaves the
  // front.
  desk.follow({ ...folded, isInFront: false });
  expect([view().controls, view().moves]).toEqual(['hidden', false]);
  const { minute } = view();
  vi.advanceTimersByTime(5 * minuteMs);
  expect(view().minute).toBe(minute);
  desk.follow(folded);
  const shown = view().minute;
  // The count rises once on return, however many minutes were missed; it is a signal to redraw and
  // not a time.
  expect(shown).toBeGreaterThan(minute);
  vi.advanceTimersByTime(minuteMs);
  expect(view().minute).toBe(shown + 1);
});

test('the face changes exactly with each minute of the clock', () => {
  const { desk, view } = openDesk();
  desk.follow(folded);
  const { minute } = view();
  vi.advanceTimersByTime(39_999);
  expect(view().minute).toBe(minute);
  vi.advanceTimersByTime(1);
  expect(view().minute).toBe(minute + 1);
});

test('the screen is held for half an hour from each folding, while somebody may look at it', () => {
  const { desk, screen, view } = openDesk();
  desk.follow(folded);
  vi.advanceTimersByTime(5 * minuteMs);
  desk.follow({ ...folded, isInFront: false });
  expect(screen).toEqual([true, false]);
  vi.advanceTimersByTime(15 * minuteMs);
  desk.follow(folded);
  // 5 + 15 + 9 minutes less 1 ms since the folding: the half-hour runs on while the app is out of
  // sight.
  vi.advanceTimersByTime(9 * minuteMs - 1);
  expect([view().phase, screen.at(-1)]).toEqual(['running', true]);
  vi.advanceTimersByTime(1);
  expect(view().phase).toBe('lastMinute');
  vi.advanceTimersByTime(minuteMs);
  expect([view().phase, view().moves, screen.at(-1)]).toEqual(['ended', false, false]);
  // After the half-hour the face still follows the clock: ten hours make 600 minutes.
  const { minute } = view();
  vi.advanceTimersByTime(10 * 60 * minuteMs);
  expect(view().minute).toBe(minute + 600);

  desk.follow(open);
  desk.follow(folded);
  expect([view().phase, screen.at(-1)]).toEqual(['running', true]);
  vi.advanceTimersByTime(29 * minuteMs);
  expect(view().phase).toBe('lastMinute');
});

test('a phone that has slept finds its half-hour over', () => {
  const { desk, view } = openDesk();
  desk.follow(folded);
  desk.follow({ ...folded, isInFront: false });
  // This moves the clock without firing a timer, as sleep does. Coming to the front must then find
  // 31 minutes gone.
  vi.setSystemTime(Date.now() + 31 * minuteMs);
  desk.follow(folded);
  expect([view().phase, view().mayHoldScreen]).toEqual(['ended', false]);
});

test('the user’s own switch keeps the screen from being held, but not the notices', () => {
  const { desk, screen, view } = openDesk();
  desk.follow({ ...folded, keepsAwake: false });
  vi.advanceTimersByTime(30 * minuteMs);
  // The list is empty since the screen was never asked for, yet the phase has run its full course.
  expect([view().phase, screen]).toEqual(['ended', []]);
});
