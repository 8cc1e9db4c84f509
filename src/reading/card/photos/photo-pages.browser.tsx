/*
 * Tests in a real browser how paging and zooming share the same touches on a photo. Each test gets
 * a newly mounted page with its own PhotoZoom, sends it made-up fingers or clicks, and then reads
 * the zoom's state or the --pulled property of the view. Pages takes the zoom from the module's
 * variable, so that has to be set before rendering.
 */
import { useEffect, useRef } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { pause } from '#base/pause.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { PhotoZoom } from './photo-zoom.ts';
import { usePhotoPages } from './use-photo-pages.ts';

let zoom: PhotoZoom;
let stop: () => void;
const photo = () => document.querySelector<HTMLElement>('[data-photo]')!;

function Pages() {
  const view = useRef<HTMLDivElement>(null);
  const picture = useRef<HTMLDivElement>(null);
  const { pages } = usePhotoPages({ view, keys: ['first', 'second'], startIndex: 0, zoom });
  // Effects run once the refs are filled, so the element is there.
  useEffect(() => zoom.attach(picture.current!), []);
  return (
    <div ref={view} data-view>
      <div ref={pages} style={{ inlineSize: 300 }}>
        <div data-page={0}>
          <div ref={picture} data-photo style={{ blockSize: 300 }} />
        </div>
      </div>
    </div>
  );
}

beforeEach(async () => {
  zoom = new PhotoZoom();
  const text = await loadText('en');
  const host = document.body.appendChild(document.createElement('div'));
  const root = createRoot(host);
  // Rendering at once puts the photo into the document before the test looks for it.
  flushSync(() =>
    root.render(
      <ServicesContext value={{ sound: { selectionHaptic() {} } } as unknown as AppServices}>
        <TextProvider text={text}>
          <Pages />
        </TextProvider>
      </ServicesContext>,
    ),
  );
  // Taking the host away matters, as photo() finds the first match in the whole document.
  stop = () => {
    root.unmount();
    host.remove();
  };
});
afterEach(() => stop());

/**
 * Where each finger that is down was last, by its id. The tests share this map, so every finger
 * put down has to be lifted again.
 */
const fingers = new Map<number, number>();
/**
 * Sends each step as a pointer event and then as a touch event, as browsers do for a real finger.
 */
function finger(kind: 'down' | 'move' | 'up', pointerId: number, clientY: number): void {
  const target = photo();
  const place = { clientX: 150, clientY };
  target.dispatchEvent(new PointerEvent(`pointer${kind}`, { pointerId, bubbles: true, ...place }));
  fingers.set(pointerId, clientY);
  const touchOf = ([identifier, clientY]: [number, number]) =>
    new Touch({ identifier, target, clientX: 150, clientY });
  const changedTouches = [touchOf([pointerId, clientY])];
  // A lifted finger is still among the changed touches but no longer among those on the screen, so
  // it goes between building the two lists.
  if (kind === 'up') fingers.delete(pointerId);
  const type = { down: 'touchstart', move: 'touchmove', up: 'touchend' }[kind];
  const touches = [...fingers].map(touchOf);
  const init = { touches, changedTouches, cancelable: true, bubbles: true };
  target.dispatchEvent(new TouchEvent(type, init));
}

test('two fingers enlarge a photo without pulling it away, though one was there earlier', async () => {
  finger('down', 1, 150);
  finger('move', 1, 160);
  finger('down', 2, 100);
  // The fingers were 60 apart and are now 190, a bit more than three times as far. Finger 1 had
  // already moved by 10 alone, which could have begun a pull.
  finger('move', 1, 290);
  expect(zoom.isZoomed).toBe(true);
  finger('up', 2, 100);
  finger('up', 1, 290);
  await pause(100);
  const view = document.querySelector<HTMLElement>('[data-view]')!;
  await expect.poll(() => Number(view.style.getPropertyValue('--pulled'))).toBeLessThan(0.01);
});

test('the next photo is whole, though the last one was just being enlarged', async () => {
  for (let taps = 0; taps < 2; taps += 1)
    photo().dispatchEvent(new MouseEvent('click', { clientX: 150, clientY: 150 }));
  await expect.poll(() => zoom.isZoomed).toBe(true);
  // Comes as soon as the zoom has begun, perhaps while it is still growing. The pause gives
  // anything left of that movement time to enlarge the photo again, which the last check would
  // notice.
  zoom.reset();
  await pause(300);
  expect(zoom.isZoomed).toBe(false);
});
