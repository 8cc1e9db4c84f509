import { showToast, type ToastOptions } from '#ui/sheets/toast.ts';
import type { PictureWish } from './picture-share.ts';

const failures = { share: 'shareOpenFailed', save: 'photoSaveFailed' } as const;

/** Says how it went with a picture that people shared or saved. */
export const tellOfPicture = (place: () => ToastOptions = () => ({})) => ({
  onFailed: (wish: PictureWish) => showToast((text) => text(failures[wish]), place()),
  onSaved: () => showToast((text) => text('savedToPhotos'), place()),
});
