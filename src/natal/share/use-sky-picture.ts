import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { useText } from '#l10n/use-text.tsx';
import type { PictureShare } from '#services/sharing/picture-share.ts';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import { useValue } from '#ui/use-value.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import type { DialSelection } from '../natal-draft.ts';
import { drawSkyCard } from './sky-share-card.ts';

/** The dial as it stood when its picture was asked for. */
export interface SharedSky {
  readonly frame: BirthDialFrame;
  readonly selection: DialSelection;
}

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** What the name of the file tells of a birth: 19900512, or 0512 without the year. */
export function shareFileStamp({ year, month, day }: DialSelection, hidesYear: boolean): string {
  if (month === undefined || day === undefined) return String(year);
  return (hidesYear ? '' : year) + twoDigits(month) + twoDigits(day);
}

interface SkyPictureInput {
  readonly sky: SharedSky | undefined;
  readonly hidesYear: boolean;
  readonly share: PictureShare;
  readonly onFailed: () => void;
}

/** The picture of a sky, which is also what goes out; the last one until another is ready. */
export function useSkyPicture(input: SkyPictureInput): HTMLCanvasElement | undefined {
  const { sky, hidesYear, share, onFailed } = input;
  const text = useText();
  // Once sent, a picture with the wrong letters can't be called back.
  const generation = useValue(paragraphGeneration);
  const [picture, setPicture] = useState<HTMLCanvasElement>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: letters that came late are drawn anew
  useEffect(() => {
    if (!sky) {
      setPicture(undefined);
      return;
    }
    let isWanted = true;
    share.expect();
    async function draw({ frame, selection }: SharedSky): Promise<void> {
      const canvas = await drawSkyCard({ frame, text, hidesYear });
      if (!isWanted) return;
      // Not a frame later than need be.
      flushSync(() => setPicture(canvas));
      const stamp = shareFileStamp(selection, hidesYear);
      void share.take({ canvas, name: text('natalImageFileName', { stamp }) });
    }
    draw(sky).catch((error) => {
      console.warn(`birth share failed: ${error}`);
      if (isWanted) onFailed();
    });
    return () => {
      isWanted = false;
    };
  }, [sky, hidesYear, share, text, generation]);
  return picture;
}
