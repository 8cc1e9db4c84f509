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

/** Two quick taps are meant for one picture. */
const secondTapMs = 600;
const justSaved = new Set<string>();

export const browserPictures: Pictures = {
  choose({ from, several = false }) {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/*';
    input.multiple = several;
    if (from === 'camera') input.capture = 'environment';
    input.hidden = true;
    // Some phones forget a field that isn't part of the page.
    document.body.append(input);

    return new Promise<readonly Blob[]>((resolve) => {
      const finish = () => {
        input.remove();
        resolve([...(input.files ?? [])]);
      };
      input.addEventListener('change', finish);
      input.addEventListener('cancel', finish);
      input.click();
    });
  },

  save(picture, name) {
    const key = `${picture.size} ${name}`;
    if (justSaved.has(key)) return;
    justSaved.add(key);
    setTimeout(() => justSaved.delete(key), secondTapMs);
    const link = document.createElement('a');
    link.href = URL.createObjectURL(picture);
    link.download = name;
    link.click();
    // Some browsers begin to read only after a while.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  },
};
