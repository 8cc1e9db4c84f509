import { chooseFiles, downloadFile } from './device-files.ts';

export interface PictureChoice {
  readonly from: 'album' | 'camera';
  /** Lets the user take more than one; a camera gives one at a time. */
  readonly several?: boolean;
}

export interface Pictures {
  /** What the user chose, unread; nothing when they went back. To be called within a tap. */
  choose(choice: PictureChoice): Promise<readonly Blob[]>;
  /** Puts a picture where the device keeps what it has downloaded. */
  save(picture: Blob, name: string): void;
}

export const browserPictures: Pictures = {
  choose: ({ from, several = false }) =>
    chooseFiles({
      accept: 'image/*',
      multiple: several,
      ...(from === 'camera' && { capture: 'environment' }),
    }),
  save: downloadFile,
};
