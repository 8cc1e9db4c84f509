export interface Clipboard {
  /**
   * Whether the text was taken. One that takes a while is promised at once: a browser takes it only
   * shortly after a touch.
   */
  writeText(text: string | Promise<string>): Promise<boolean>;
}

/**
 * What Android's programs hand to one another has a megabyte at most, in two bytes a character. It
 * drops a longer text, and the browser says that all went well.
 */
const longestOnAndroid = 400_000;

function carried(text: string): string {
  if (text.length > longestOnAndroid && navigator.userAgent.includes('Android'))
    throw new RangeError('The clipboard doesn’t carry so long a text');
  return text;
}

export const browserClipboard: Clipboard = {
  async writeText(text) {
    try {
      if (typeof text === 'string' || typeof ClipboardItem === 'undefined')
        await navigator.clipboard.writeText(carried(await text));
      else await navigator.clipboard.write([new ClipboardItem({ [textType]: blobOf(text) })]);
      return true;
    } catch {
      return false;
    }
  },
};

const textType = 'text/plain';
const blobOf = async (text: Promise<string>) => new Blob([carried(await text)], { type: textType });
