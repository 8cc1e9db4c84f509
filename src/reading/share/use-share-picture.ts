import { useEffect, useReducer, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { withinMs } from '#base/time-limit.ts';
import { useText } from '#l10n/use-text.tsx';
import type { PictureShare } from '#services/sharing/picture-share.ts';
import type { ShareChoices, ShareItem, SharePicture } from '#services/sharing/share-item.ts';
import { askedLetters } from '#ui/text/app-fonts.ts';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import { useValue } from '#ui/use-value.ts';

/** Pixels for each unit of a picture, whatever screen it is made on. */
const pictureDensity = 3;

export interface DrawnPicture extends Pick<SharePicture, 'width' | 'height' | 'spoken'> {
  readonly canvas: HTMLCanvasElement;
  /** What it was drawn for. */
  readonly choices: ShareChoices;
}

export function drawOn(
  canvas: HTMLCanvasElement,
  { width, height, paint }: SharePicture,
): HTMLCanvasElement {
  const pixels = [width, height].map((units) => Math.round(units * pictureDensity));
  if (canvas.width !== pixels[0] || canvas.height !== pixels[1])
    [canvas.width, canvas.height] = pixels as [number, number];
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  pen.setTransform(pictureDensity, 0, 0, pictureDensity, 0, 0);
  pen.clearRect(0, 0, width, height);
  paint(pen);
  return canvas;
}

/** People aren't kept from sharing by letters that a silent network owes them. */
const patienceMs = 4000;

const newCanvas = () => document.createElement('canvas');

interface SharePictureInput {
  /** Nothing while no picture is wanted. */
  readonly item: ShareItem | undefined;
  readonly choices: ShareChoices;
  readonly share: PictureShare;
  readonly onFailed?: () => void;
}

/** The picture for the present choice, which is also what goes out; the last one until it's drawn. */
export function useSharePicture(input: SharePictureInput): DrawnPicture | undefined {
  const { item, choices, share, onFailed } = input;
  const text = useText();
  // Once sent, a picture with the wrong letters can't be called back.
  const generation = useValue(paragraphGeneration);
  const [revision, drawAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => item?.changes?.listen(drawAgain), [item]);
  const [picture, setPicture] = useState<DrawnPicture>();
  // To make room for a large canvas takes longer than to draw on it: two of them take turns.
  const [canvases] = useState(() => ({ shown: newCanvas(), spare: newCanvas() }));
  const failed = useRef(onFailed);
  failed.current = onFailed;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what came late is drawn anew
  useEffect(() => {
    if (!item) {
      setPicture(undefined);
      return;
    }
    let isWanted = true;
    share.expect();
    async function draw(item: ShareItem): Promise<void> {
      const composed = await item.draw(text, choices);
      if (!isWanted) return;
      const { shown, spare: canvas } = canvases;
      drawOn(canvas, composed);
      Object.assign(canvases, { shown: canvas, spare: shown });
      // In the same frame as the switch that asked for it.
      flushSync(() => setPicture({ ...composed, canvas, choices }));
      // Only what was drawn has asked for all its letters.
      await withinMs(askedLetters(), patienceMs);
      if (isWanted) void share.take({ canvas, name: item.fileName(text, choices) });
    }
    draw(item).catch((error) => {
      console.warn(`No picture to share: ${error}`);
      if (isWanted) failed.current?.();
    });
    return () => {
      isWanted = false;
    };
  }, [item, choices, text, share, canvases, generation, revision]);
  return picture;
}
