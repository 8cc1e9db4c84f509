import type { AppServices } from '#services/services.ts';
import { photoFileId, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import { showToast } from '#ui/sheets/toast.ts';

/** Puts a copy of the photo where the device keeps downloads, and says how that went. */
export async function saveSignPhotoToGallery(
  { readings, platform }: Pick<AppServices, 'readings' | 'platform'>,
  photo: SignPhotoRef,
): Promise<void> {
  try {
    const file = await readings.photos.signPhotoFileIfExists(photo);
    if (!file) {
      showToast((text) => text('photoNotOnDevice'));
      return;
    }
    platform.pictures.save(file, `tessavel-${photoFileId(photo)?.slice(0, 8)}.jpg`);
    showToast((text) => text('savedToPhotos'));
  } catch (error) {
    console.warn(`saveSignPhotoToGallery failed: ${error}`);
    showToast((text) => text('photoSaveFailed'));
  }
}
