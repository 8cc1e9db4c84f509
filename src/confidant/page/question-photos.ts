import { keepChange } from '#services/keep-change.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { signPhotoLimit } from '#store/readings/sign-photos.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { AskPage, QuestionPhoto } from './ask-page.ts';

const mostPhotos = 2;

/** How many more photos the question may have. */
export const roomForPhotos = ({ photos, comingPhotos, readings, sign }: AskPage): number =>
  Math.min(
    mostPhotos - photos.value.length - comingPhotos.value,
    signPhotoLimit - readings.signPhotoRefs(sign.id).length,
  );

/**
 * Lets people choose photos for their question, and gives whether they chose any. To be called within
 * a tap.
 */
export async function pickPhotos(page: AskPage): Promise<boolean> {
  const { services, sign, client } = page;
  const room = roomForPhotos(page);
  if (room <= 0) {
    showToast((text) => text('askPhotoLimit'));
    return false;
  }
  let chosen: readonly Blob[];
  try {
    chosen = await services.platform.pictures.choose({ from: 'album', several: room > 1 });
  } catch (error) {
    console.warn(`No photo could be chosen: ${error}`);
    showToast((text) => text('photoAccessDenied'));
    return false;
  }
  const pictures = chosen.slice(0, room);
  page.comingPhotos.value += pictures.length;
  const before = page.photosKept;
  page.photosKept = before.then(async () => {
    for (const picture of pictures) {
      // One that can't be read or kept doesn't keep the others away.
      const added = await client.addAskPhoto(sign.id, picture).catch((error) => {
        console.warn(`A photo was left out: ${error}`);
      });
      page.comingPhotos.value -= 1;
      const isNews = (key: string) =>
        page.photos.value.every(({ photo }) => photoKey(photo) !== key);
      if (added && isNews(photoKey(added.photo))) page.photos.value = [...page.photos.value, added];
    }
  });
  return pictures.length > 0;
}

/** Takes a photo off the question, and off the sign if it came there with the question. */
export async function removePhoto(page: AskPage, removed: QuestionPhoto): Promise<void> {
  page.photos.value = page.photos.value.filter((photo) => photo !== removed);
  if (removed.isNew) await keepChange(page.readings.removeSignPhoto(page.sign.id, removed.photo));
}

/** Whoever signs in while asking takes the photos along. */
export async function bringPhotos({ photos, sign, client }: AskPage): Promise<void> {
  for (const { photo } of photos.value) await client.bringAskPhoto(sign.id, photo).catch(() => {});
}
