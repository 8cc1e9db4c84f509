/*
 * Keeps the pictures of a waiting message in a folder named by its clientOpId, so that one call
 * removes them together.
 */
import type { Files } from '#platform/files.ts';
import { StoreError } from '#platform/store-error.ts';

type Image = Uint8Array<ArrayBuffer>;

/** Where the pictures of a message wait until it has arrived. */
async function folderOf(files: Files, clientOpId: string): Promise<string> {
  const documents = await files.documentsFolder();
  if (documents === undefined) throw new StoreError('files', 'unavailable');
  return `${documents}/feedback_outbox/${clientOpId}`;
}

/** Gives their paths. */
export async function keepOutboxImages(
  files: Files,
  clientOpId: string,
  images: readonly Image[],
): Promise<string[]> {
  // Returns before the folder is looked up, so a message without pictures needs no documents
  // folder.
  if (images.length === 0) return [];
  const folder = await folderOf(files, clientOpId);
  // Two pictures become 0.jpg and 1.jpg, in their given order.
  const paths = images.map((_, place) => `${folder}/${place}.jpg`);
  for (const [place, path] of paths.entries()) await files.write(path, images[place]!);
  return paths;
}

export async function removeOutboxImages(files: Files, clientOpId: string): Promise<void> {
  await files.removeFolder(await folderOf(files, clientOpId));
}
