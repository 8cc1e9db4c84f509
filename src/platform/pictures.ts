export interface PictureChoice {
  readonly from: 'album' | 'camera';
  /** Lets the user take more than one; a camera gives one at a time. */
  readonly several?: boolean;
}

export interface Pictures {
  /** What the user chose, unread; nothing when they went back. To be called within a tap. */
  choose(choice: PictureChoice): Promise<readonly Blob[]>;
}

/** How long a choice may take to arrive once the page is back in front. */
const arrivalMs = 10_000;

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
        removeEventListener('focus', waitForArrival);
        input.remove();
        resolve([...(input.files ?? [])]);
      };
      // Not every browser says that nothing was chosen.
      const waitForArrival = () => setTimeout(finish, arrivalMs);
      addEventListener('focus', waitForArrival, { once: true });
      input.addEventListener('change', finish);
      input.addEventListener('cancel', finish);
      input.click();
    });
  },
};
