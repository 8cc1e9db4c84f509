/*
 * Drives the dial view with synthetic pointer, touch, key and click events and reads the outcome
 * from the dial state, the slider's attributes and the commit mock. A new state and React root go
 * into one shared host before each test and are torn down after it.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { pause } from '#base/pause.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { SoundService } from '#ui/sound/sound-service.ts';
import { CastDialState } from './cast-dial-state.ts';
import { CastDial } from './cast-dial-view.tsx';

/**
 * Whatever property is read gives a function that does nothing, so sound calls stay silent.
 */
const silence = new Proxy({}, { get: () => () => {} }) as SoundService;
const onCommit = vi.fn(() => true);
const side = 400;
const host = document.createElement('div');
let dial: CastDialState;
let root: ReturnType<typeof createRoot>;

beforeEach(async () => {
  onCommit.mockClear();
  // Pinned to the window's corner, so client coordinates need no offset and the middle lies at
  // 200, 200.
  host.style.cssText = `position: fixed; left: 0; top: 0; width: ${side}px; height: ${side}px`;
  document.body.append(host);
  const config = {
    methodKey: 'time',
    required: 2 * Math.PI,
    settleBeforeCommit: false,
    enabled: true,
  };
  dial = new CastDialState(silence, config, { onCommit });
  const text = await loadText('en');
  root = createRoot(host);
  flushSync(() =>
    root.render(
      <TextProvider text={text}>
        <CastDial dial={dial} />
      </TextProvider>,
    ),
  );
  // followFinger captures the pointer before it tells the dial of the press. For a made-up event
  // the browser has no active pointer and would throw there.
  plate().setPointerCapture = () => {};
});
afterEach(() => {
  root.unmount();
  dial.dispose();
  host.remove();
});

const plate = () => host.querySelector<HTMLElement>('[role=slider]')!;

/** A finger at an angle from the top, so far from the middle. */
function finger(type: string, angle: number, { radius = 150, pointerId = 1 } = {}): void {
  const place = {
    clientX: side / 2 + radius * Math.sin(angle),
    clientY: side / 2 - radius * Math.cos(angle),
  };
  plate().dispatchEvent(new PointerEvent(type, { pointerId, bubbles: true, ...place }));
}

test('one finger turns the plate, and a second one changes nothing', () => {
  finger('pointerdown', 0);
  // This first move only sets the place to count from. The sixteen from 0.2 to 1.7 add 0.1 each,
  // hence 1.6, about 0.255 of the required turn, told in steps of five as 25.
  finger('pointermove', 0.1);
  finger('pointerdown', 2, { pointerId: 2 });
  for (let step = 2; step <= 17; step++) {
    finger('pointermove', step / 10);
    finger('pointermove', 2 - step / 10, { pointerId: 2 });
  }
  expect(dial.turn).toBeCloseTo(1.6);
  expect(plate().getAttribute('aria-valuenow')).toBe('25');
  finger('pointerup', 2, { pointerId: 2 });
  finger('pointermove', 1.8);
  expect(dial.turn).toBeCloseTo(1.7);
});

test('two fingers zoom the page, but not while one already turns the plate', () => {
  const touchesZoom = (count: number) => {
    const touches = Array.from(
      { length: count },
      (_, identifier) => new Touch({ identifier, target: plate() }),
    );
    // False means a listener prevented the default, so true leaves the page free to zoom.
    return plate().dispatchEvent(new TouchEvent('touchmove', { touches, cancelable: true }));
  };
  finger('pointerdown', 0);
  expect(touchesZoom(2)).toBe(true);
  expect(touchesZoom(1)).toBe(false);
  expect(touchesZoom(2)).toBe(false);
  finger('pointerup', 0);
  finger('pointerdown', 0);
  expect(touchesZoom(2)).toBe(true);
});

test('a finger on the middle charges the plate until it slips away', async () => {
  finger('pointerdown', 0, { radius: 10 });
  await vi.waitFor(() => expect(dial.progress).toBeGreaterThan(0.1), patience);
  // It has gone 20 pixels, more than the 10 allowed, so the hold ends. As the first sample it
  // drags nothing, so only a running hold could still change the charge.
  finger('pointermove', 0, { radius: 30 });
  const { charge } = dial;
  await pause(100);
  expect(dial.charge).toBe(charge);
});

test("keys turn it, and a screen reader's click casts", () => {
  const press = (key: string) =>
    plate().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  press('ArrowRight');
  press('ArrowRight');
  press('ArrowLeft');
  // The turn ends one step from the start; the charge equals the farthest point reached, two
  // steps.
  expect([dial.turn, dial.charge]).toEqual([
    expect.closeTo(Math.PI / 12),
    expect.closeTo(Math.PI / 6),
  ]);

  // A finger's own click comes after it has done what it wanted.
  plate().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
  expect(onCommit).not.toHaveBeenCalled();
  plate().click();
  expect(onCommit).toHaveBeenCalledOnce();
});
