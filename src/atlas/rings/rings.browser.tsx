/*
 * Drives the hexagram ring in a real browser with touch events made by hand, and checks what it
 * reports and whether the page may scroll. Before each test the view is mounted at a known spot
 * and its callbacks write lines into `told`, which the tests then compare in order. The helpers
 * turn an angle on the ring into a screen position, so they rely on the place and size given to
 * the host.
 */
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { pause } from '#base/pause.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { AppShell } from '#services/app-shell.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { HexagramCircleView } from './hexagram-circle-view.tsx';

/**
 * Whatever method is asked of it, the proxy answers with a function that does nothing, so no list
 * of sound methods is needed.
 */
const silence = new Proxy({}, { get: () => () => {} });
const services = { sound: silence, shell: new AppShell() } as unknown as AppServices;
const side = 360;
const host = document.createElement('div');
const told: string[] = [];
let root: Root;

beforeEach(async () => {
  told.length = 0;
  // `touchAt` counts on these 20 pixels and on `side`: they put the centre of the ring at 200,
  // 200.
  host.style.cssText = `position: fixed; left: 20px; top: 20px; width: ${side}px`;
  document.body.append(host);
  root = createRoot(host);
  const text = await loadText('en');
  // Without the flush the slider might not be in the document yet when a test looks for it.
  flushSync(() =>
    root.render(
      <ServicesContext value={services}>
        <TextProvider text={text}>
          <HexagramCircleView
            side={side}
            hexagram={11}
            onHexagram={(hexagram) => told.push(`chosen ${hexagram}`)}
            onOpen={(hexagram) => told.push(`open ${hexagram}`)}
            onInteraction={(active, hexagram) =>
              told.push(`${active ? 'turned from' : 'rests on'} ${hexagram}`)
            }
          />
        </TextProvider>
      </ServicesContext>,
    ),
  );
});
afterEach(() => {
  // Done here and not at the end of a test, so that a failed one does not leave its fake frames to
  // the next.
  vi.useRealTimers();
  root.unmount();
  host.remove();
});

const ring = () => host.querySelector('[role=slider]')!;

const touchAt = (identifier: number, degrees: number, radius = 150): Touch => {
  // Degrees run clockwise from the top: 90 at radius 150 gives 350, 200.
  const angle = (degrees * Math.PI) / 180;
  const clientX = 20 + side / 2 + radius * Math.sin(angle);
  const clientY = 20 + side / 2 - radius * Math.cos(angle);
  return new Touch({ identifier, target: ring(), clientX, clientY });
};

/** Tells whether the browser may scroll. */
function send(type: string, changed: Touch, touches = type === 'touchend' ? [] : [changed]) {
  const options = { touches, changedTouches: [changed], bubbles: true, cancelable: true };
  return ring().dispatchEvent(new TouchEvent(type, options));
}

function tapAt(degrees: number): void {
  const touch = touchAt(0, degrees);
  send('touchstart', touch);
  send('touchend', touch);
  const { clientX, clientY } = touch;
  // Touch events sent by script are not followed by a click from the browser, so the tap sends its
  // own.
  ring().dispatchEvent(new MouseEvent('click', { clientX, clientY, detail: 1, bubbles: true }));
}

const rest = (times = 1) =>
  vi.waitFor(
    () => expect(told.filter((line) => line.startsWith('rests'))).toHaveLength(times),
    patience,
  );

test('the ring belongs to the finger that took it', async () => {
  send('touchstart', touchAt(0, 60));
  for (let degrees = 61; degrees <= 72; degrees++) send('touchmove', touchAt(0, degrees));
  const [first, second] = [touchAt(0, 72), touchAt(1, 200)];
  send('touchstart', second, [first, second]);
  // The first finger leaves while the second stays down, hence the explicit list of remaining
  // touches.
  send('touchend', first, [second]);
  await rest();
  const before = [...told];
  for (let degrees = 200; degrees <= 260; degrees += 5) send('touchmove', touchAt(1, degrees));
  send('touchend', touchAt(1, 260));
  // Leaves time for a late report, which would break the comparison below.
  await pause(300);
  expect(told).toEqual(before);
});

test('a drag away from the centre scrolls the page', () => {
  // Both points lie at 90 degrees, so the finger moves 20 pixels outward without turning the ring.
  send('touchstart', touchAt(0, 90, 130));
  expect(send('touchmove', touchAt(0, 90, 150))).toBe(true);
  expect(told).toEqual([]);
});

test('a tap brings a hexagram to the top, and a tap there opens it', async () => {
  await new Promise<void>((resolve) => afterNextFrame(resolve));
  // Frames of an even pace, for on a busy machine the ring could be there before the second tap.
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame'] });
  tapAt(90);
  // The second of two quick taps finds another hexagram under it.
  vi.advanceTimersByTime(120);
  tapAt(90);
  vi.advanceTimersByTime(2000);
  // Two taps, yet one choice and one rest are expected, both on the same hexagram.
  const [chosen = '', ...others] = told;
  const hexagram = chosen.replace('chosen ', '');
  expect(others).toEqual([`rests on ${hexagram}`]);
  // The spoken text follows the report only after React has rendered again, so it is polled.
  await expect.poll(() => ring().getAttribute('aria-valuetext')).toContain(`Hexagram ${hexagram}`);
  tapAt(0);
  expect(told.at(-1)).toBe(`open ${hexagram}`);
});
