/*
 * Looks up the photo's file on the device, hands it to the platform's gallery as a JPEG and tells
 * the outcome in a toast. Errors on the way are caught and logged here, so a caller may let the
 * promise go.
 */
import { isSaved } from '#platform/wallpapers.ts';
import type { AppServices } from '#services/services.ts';
import { photoFileId, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import { showToast } from '#ui/sheets/toast.ts';

/** Puts a copy of the photo among the user's own, within a tap, and says how that went. */
export async function saveSignPhotoToGallery(
  { readings, platform }: Pick<AppServices, 'readings' | 'platform'>,
  photo: SignPhotoRef,
): Promise<void> {
  try {
    const kept = await readings.photos.signPhotoFileIfExists(photo);
    if (!kept) {
      showToast((text) => text('photoNotOnDevice'));
      return;
    }
    const name = `tessavel-${photoFileId(photo)?.slice(0, 8)}.jpg`;
    const file = new File([kept], name, { type: 'image/jpeg' });
    const saved = await platform.wallpapers.saveToGallery([file], '');
    // Someone who dismissed the save knows that nothing was kept, so no toast follows.
    if (saved === 'dismissed') return;
    showToast((text) => text(isSaved(saved) ? 'savedToPhotos' : 'photoSaveFailed'));
  } catch (error) {
    console.warn(`saveSignPhotoToGallery failed: ${error}`);
    showToast((text) => text('photoSaveFailed'));
  }
}
