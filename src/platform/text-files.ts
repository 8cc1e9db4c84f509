import { chooseFiles, downloadFile } from './device-files.ts';

/** Texts that people carry from one device to another. */
export interface TextFiles {
  /** What is in the file that the user chose; nothing when they went back. To be called within a tap. */
  choose(): Promise<string | undefined>;
  /** Puts a text where the device keeps what it has downloaded. */
  save(text: string, name: string): void;
}

export const browserTextFiles: TextFiles = {
  async choose() {
    const [file] = await chooseFiles();
    return file?.text();
  },
  save: (text, name) => downloadFile(new Blob([text], { type: 'application/json' }), name),
};
