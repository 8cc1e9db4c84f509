/*
 * Writes files on behalf of whoever reaches this worker through comlink. The bytes first go into a
 * neighbour ending in `.part`, which takes the real name only after it has been flushed and
 * closed. A write that breaks off thus leaves whatever stood under that name untouched.
 */
import { expose } from 'comlink';
import { folderAt, splitPath } from './private-folders.ts';
import { type StoreErrorCode, storeErrorCode } from './store-error.ts';

/** Not yet known to the type library. */
interface MovableFile extends FileSystemFileHandle {
  move(directory: FileSystemDirectoryHandle, name: string): Promise<void>;
}

export interface FileWriter {
  write(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<StoreErrorCode | undefined>;
}

async function write(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  const { folder, name } = splitPath(path);
  const directory = await folderAt(folder, { create: true });
  const part = await directory.getFileHandle(`${name}.part`, { create: true });
  const access = await part.createSyncAccessHandle();
  try {
    // An earlier write that broke off may have left a longer part, whose tail would otherwise stay
    // behind the new bytes.
    access.truncate(0);
    if (access.write(bytes, { at: 0 }) < bytes.length)
      throw new DOMException('Not everything was written', 'QuotaExceededError');
    access.flush();
  } finally {
    access.close();
  }
  // WebKit wants the directory even where it stays the same.
  await (part as MovableFile).move(directory, name);
}

const writer: FileWriter = {
  // Failures come back as a value instead of a rejection; undefined means that the file is in
  // place.
  write: (path, bytes) => write(path, bytes).then(() => undefined, storeErrorCode),
};

expose(writer);
