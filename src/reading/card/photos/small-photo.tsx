import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react';
import { useArrival } from '#services/use-photo-url.ts';
import { useServices } from '#services/use-services.ts';
import { photoKey, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import { isShown } from '#ui/layout/is-shown.ts';
import { scrollerAround } from '#ui/layout/scroller-around.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { MissingPhoto, PhotoWords } from './missing-photo.tsx';
import styles from './photos.module.css';

/** How many pixels the shorter side needs; the steps let tiles of nearly one size share a picture. */
const photoDecodeWidth = (sidePixels: number, density: number): number =>
  Math.max(64, 64 * Math.ceil((sidePixels * density) / 64));

/** Unpacks no more of a photo than is shown: at its full size it takes 12 MB. */
async function decodeSmall(
  file: Blob,
  { width, height }: Pick<SignPhotoRef, 'width' | 'height'>,
  shorterSide: number,
): Promise<ImageBitmap> {
  if (!width || !height) {
    const whole = await createImageBitmap(file);
    const small = await decodeSmall(file, whole, shorterSide);
    whole.close();
    return small;
  }
  if (Math.min(width, height) <= shorterSide) return createImageBitmap(file);
  const side = width < height ? 'resizeWidth' : 'resizeHeight';
  return createImageBitmap(file, { [side]: shorterSide, resizeQuality: 'medium' });
}

const penOf = (canvas: HTMLCanvasElement) => canvas.getContext('bitmaprenderer')!;

function showIn(canvas: HTMLCanvasElement, picture: ImageBitmap): void {
  // Chromium would stretch the picture to the shape that the canvas has.
  canvas.width = picture.width;
  canvas.height = picture.height;
  penOf(canvas).transferFromImageBitmap(picture);
}

/** Whether a page that is hidden will show the element when it comes. */
const isInView = (element: Element, scroller: Element | null): boolean => {
  const { top, bottom } = element.getBoundingClientRect();
  const view = (scroller ?? document.documentElement).getBoundingClientRect();
  return top < view.bottom && bottom > view.top;
};

interface SmallPhotoProps {
  readonly photo: SignPhotoRef;
  readonly captionStyle?: CSSProperties;
}

type Failure = 'missing' | 'unreadable';

/**
 * A photo among many, cut to its square: there while it is near what the window shows, and before
 * a hidden page shows it.
 */
export function SmallPhoto({ photo, captionStyle }: SmallPhotoProps) {
  const { photos } = useServices().readings;
  const canvas = useRef<HTMLCanvasElement>(null);
  const [failure, setFailure] = useState<Failure>();
  const latest = useRef(photo);
  latest.current = photo;
  const key = photoKey(photo);
  const isMissing = failure === 'missing';
  useArrival(isMissing ? photo : undefined, () => setFailure(undefined));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says which photo it is
  useLayoutEffect(() => {
    const element = canvas.current;
    if (!element) return;
    const scroller = scrollerAround(element);
    let wanted = 0;
    let isWanted = false;
    const show = async () => {
      if (isWanted) return;
      isWanted = true;
      wanted += 1;
      const turn = wanted;
      const side = photoDecodeWidth(element.clientWidth, devicePixelRatio);
      const file = await photos.signPhotoFileIfExists(latest.current);
      if (turn !== wanted) return;
      if (!file) return setFailure('missing');
      try {
        const picture = await decodeSmall(file, latest.current, side);
        if (turn === wanted) showIn(element, picture);
        else picture.close();
      } catch {
        setFailure('unreadable');
      }
    };
    const drop = () => {
      // Most of a long album has never been near.
      if (!isWanted) return;
      isWanted = false;
      wanted += 1;
      penOf(element).transferFromImageBitmap(null);
    };
    const near = new IntersectionObserver(
      (entries) => {
        if (entries.at(-1)!.isIntersecting) return void show();
        const isHidden = !isShown(element);
        if (!isHidden) drop();
        // To look where it is costs a layout of the hidden page.
        else if (!isWanted && isInView(element, scroller)) void show();
      },
      { root: scroller, rootMargin: '100% 0px' },
    );
    near.observe(element);
    const stop = whenBlank(element, () => {
      if (!isWanted) return;
      isWanted = false;
      void show();
    });
    return () => {
      stop();
      wanted += 1;
      near.disconnect();
    };
  }, [photos, key, isMissing]);

  if (failure === 'missing') return <MissingPhoto photo={photo} style={captionStyle} />;
  if (failure) return <PhotoWords reason="photoLoadFailed" style={captionStyle} />;
  return <canvas ref={canvas} className={styles.small} />;
}
