/*
 * Tests `useShownPictures` in a real browser, with the real render queue and a renderer that
 * paints plain colours. The id of a sample becomes the red of its picture, so one pixel and the
 * canvas width tell which sample is seen and how sharp it is. A button moves on to the next
 * sample, and the test watches the canvases and the calls of `onQuiet` while it taps quickly.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { pause } from '#base/pause.ts';
import { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { useShownPictures } from './use-shown-pictures.ts';

const request: WallpaperRenderRequest = {
  ...{ style: 'h', screen: 'lock', skin: 'ink', locale: 'en' },
  moment: { instantMs: 0, offsetMinutes: 0 },
};

/** Pictures that say by their red which sample they are of, and by their width how sharp. */
const queue = new WallpaperRenderQueue({
  render: async ({ presetId }, { width, height }) => {
    // Makes each picture take a while, so that taps can overtake it.
    await pause(5);
    const canvas = new OffscreenCanvas(width, height);
    const pen = canvas.getContext('2d')!;
    // Red ends at 255, so the ids must stay below that. Ten taps of 10 reach 100.
    pen.fillStyle = `rgb(${presetId} 0 0)`;
    pen.fillRect(0, 0, width, height);
    return { bitmap: canvas.transferToImageBitmap(), hasAllLetters: true };
  },
});

/**
 * Filled by `onQuiet` with the id of the lock picture alone.
 */
const quiet: string[] = [];

function Pictures() {
  const [sample, setSample] = useState(0);
  const shown = { ...request, presetId: String(sample) };
  const { canvasRef, isShown } = useShownPictures({
    queue,
    pair: [shown, { ...shown, screen: 'home' }],
    size: { width: 300, height: 667 },
    onQuiet: ([{ presetId }]) => quiet.push(presetId!),
  });
  return (
    <>
      <button type="button" onClick={() => setSample((before) => before + 10)}>
        Next
      </button>
      {([0, 1] as const).map((screen) => (
        <canvas key={screen} ref={canvasRef(screen)} hidden={!isShown(screen)} />
      ))}
    </>
  );
}

test('pictures come roughly, then sharp, and after quick taps only the last is seen', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<Pictures />);
  onTestFinished(() => root.unmount());
  await expect.element(page.getByRole('button')).toBeVisible();
  // Hidden canvases are in the document too, so both are found at once and the same elements can
  // be watched throughout.
  const canvases = [...document.querySelectorAll('canvas')];
  const seen: string[] = [];
  const look = () =>
    canvases.map((canvas) => {
      const [red] = canvas.getContext('2d')!.getImageData(1, 1, 1, 1).data;
      return `${red} at ${canvas.width}`;
    });
  // Notes the lock picture only when it differs from the last one noted, which leaves the order of
  // what was seen.
  const watch = setInterval(() => {
    const [lock] = look();
    if (seen.at(-1) !== lock) seen.push(lock!);
  });
  onTestFinished(() => clearInterval(watch));
  await expect.poll(look).toEqual(['0 at 300', '0 at 300']);
  // The clicks run in one go, with no timer between them. The button adds to the state before, so
  // none of the ten is lost.
  for (let tap = 0; tap < 10; tap++) document.querySelector('button')!.click();
  await expect.poll(look).toEqual(['100 at 300', '100 at 300']);
  // The first has its rest, too, where the taps come late.
  await expect.poll(() => quiet.filter((sample) => sample !== '0')).toEqual(['100']);
  const reds = seen.map((picture) => Number.parseInt(picture, 10));
  // The numbers must never fall: an older sample may not replace a newer one.
  expect(reds).toEqual([...reds].sort((a, b) => a - b));
  // The rough picture, a third as wide, must have been seen on the way to the sharp one.
  expect(seen).toContain('100 at 100');
});
