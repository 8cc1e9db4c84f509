/*
 * Keeps files in the browser's private file system. Reading, listing and removing happen on the
 * page and go through `ifThere`, which turns a missing file or folder into nothing and other
 * errors into a `StoreError`. Writing goes to a worker that is started for each call.
 */
import type { Remote } from 'comlink';
import type { Files } from './files.ts';
import type { FileWriter } from './files.worker.ts';
import { folderAt, splitPath } from './private-folders.ts';
import { StoreError, storeErrorCode } from './store-error.ts';
import { withWorker } from './with-worker.ts';

function isMissing(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotFoundError';
}

/** What `work` gives, or nothing where file or folder is missing. */
async function ifThere<T>(work: () => Promise<T>): Promise<T | undefined> {
  try {
    // Without `await` here a rejected promise would leave the function past the `catch`.
    return await work();
  } catch (error) {
    if (isMissing(error)) return undefined;
    throw new StoreError('files', storeErrorCode(error));
  }
}

export const browserFiles: Files = {
  documentsFolder: () =>
    folderAt('/').then(
      () => '/documents',
      () => undefined,
    ),

  read: (path) =>
    ifThere(async () => {
      const { folder, name } = splitPath(path);
      return (await (await folderAt(folder)).getFileHandle(name)).getFile();
    }),

  async write(path, bytes) {
    // Some browsers write private files from a worker only.
    const worker = new Worker(new URL('./files.worker.ts', import.meta.url), { type: 'module' });
    // The worker gives a failure back as a value; it becomes an error only on this side.
    const failure = await withWorker(worker, (writer: Remote<FileWriter>) =>
      writer.write(path, bytes),
    );
    if (failure) throw new StoreError('files', failure);
  },

  async list(folder) {
    const names = await ifThere(async () => {
      const found: string[] = [];
      for await (const [name, entry] of (await folderAt(folder)).entries())
        if (entry.kind === 'file') found.push(name);
      return found;
    });
    // A missing folder looks like an empty one.
    return names ?? [];
  },

  remove: (path) => removeEntry(path),

  // Takes the contents along; without `recursive` a folder that isn't empty would be refused.
  removeFolder: (path) => removeEntry(path, { recursive: true }),
};

/**
 * Removing what is already gone counts as done, even if the folder around it is missing.
 */
async function removeEntry(path: string, options?: FileSystemRemoveOptions): Promise<void> {
  await ifThere(async () => {
    const { folder, name } = splitPath(path);
    await (await folderAt(folder)).removeEntry(name, options);
  });
}
