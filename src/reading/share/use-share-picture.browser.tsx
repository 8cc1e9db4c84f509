import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { Notifier } from '#base/notifier.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { PictureShare } from '#services/sharing/picture-share.ts';
import type { ShareItem } from '#services/sharing/share-item.ts';
import { useSharePicture } from './use-share-picture.ts';

const Shown = (props: Parameters<typeof useSharePicture>[0]) => (
  <output>{useSharePicture(props)?.spoken}</output>
);

test('what comes while a picture is on show is in the one that goes out', async () => {
  const changes = new Notifier();
  const choices = { on: new Set<string>() };
  let photos = 1;
  const item: ShareItem = {
    kind: 'sign',
    fileName: () => 'sign.png',
    title: () => '',
    options: () => [],
    faces: () => [],
    firstChoices: choices,
    changes,
    // The width tells the drawings apart: at three pixels for each unit, one photo gives a canvas
    // of 30 and three give 90.
    draw: async () => ({ width: 10 * photos, height: 10, spoken: `${photos}`, paint() {} }),
  };
  const sent: (number | undefined)[] = [];
  // Has just the two methods the hook calls. An undefined in `sent` marks an announced picture, a
  // number one that was handed over.
  const share = {
    expect: () => sent.push(undefined),
    take: async ({ canvas }: { canvas: HTMLCanvasElement }) => sent.push(canvas.width),
  } as unknown as PictureShare;

  const text = await loadText('en');
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  onTestFinished(() => root.unmount());
  root.render(
    <TextProvider text={text}>
      <Shown item={item} choices={choices} share={share} />
    </TextProvider>,
  );
  // The text appears before the canvas is handed over, so both are waited for.
  await expect.poll(() => [place.textContent, sent.at(-1)]).toEqual(['1', 30]);
  photos = 3;
  changes.notify();
  await expect.poll(() => [place.textContent, sent.at(-1)]).toEqual(['3', 90]);
  // The whole order counts: each announcement is followed by one picture, with no drawing in
  // between.
  expect(sent).toEqual([undefined, 30, undefined, 90]);
});
