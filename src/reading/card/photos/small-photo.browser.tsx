/*
 * Renders SmallPhoto in a real browser on stubbed services and checks that its canvas takes on the
 * size of the photo's picture.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { patience } from '#base/patience.fixture.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { SmallPhoto } from './small-photo.tsx';

test('keeps the shape of a photo', async () => {
  // Upright, so the result can't be confused with the wide shape that a canvas has by default.
  const drawn = new OffscreenCanvas(90, 160);
  drawn.getContext('2d')!.fillRect(0, 0, 90, 160);
  const services = {
    readings: { photos: { signPhotoFileIfExists: () => drawn.convertToBlob() } },
    accountScope: { current: new ValueNotifier({ members: {} }) },
  } as unknown as AppServices;
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(
    <ServicesContext value={services}>
      <SmallPhoto photo={{ width: 90, height: 160 } as SignPhotoRef} />
    </ServicesContext>,
  );
  const canvas = await vi.waitUntil(() => document.querySelector('canvas'), patience);
  // A canvas is 300 by 150 until told otherwise, so another width means that the decoded picture
  // has set its size.
  await vi.waitUntil(() => canvas.width !== 300, patience);
  expect([canvas.width, canvas.height]).toEqual([90, 160]);
});
