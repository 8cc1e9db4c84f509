export interface Clipboard {
  /**
   * Whether the text was taken. One that takes a while is promised at once: a browser takes it only
   * shortly after a touch.
   */
  writeText(text: string | Promise<string>): Promise<boolean>;
}

export const browserClipboard: Clipboard = {
  async writeText(text) {
    try {
      if (typeof text === 'string' || typeof ClipboardItem === 'undefined')
        await navigator.clipboard.writeText(await text);
      else await navigator.clipboard.write([new ClipboardItem({ [textType]: blobOf(text) })]);
      return true;
    } catch {
      return false;
    }
  },
};

const textType = 'text/plain';
const blobOf = async (text: Promise<string>) => new Blob([await text], { type: textType });
