/*
 * Keeps all bytes in one map under their full paths; a folder exists only as the part of a path
 * before its last slash.
 */
import type { Files } from './files.ts';

/** Files that live as long as the process: for tests and tools. */
export function memoryFiles(): Files {
  const files = new Map<string, Uint8Array<ArrayBuffer>>();
  return {
    documentsFolder: async () => '/documents',
    async read(path) {
      const bytes = files.get(path);
      return bytes && new Blob([bytes]);
    },
    async write(path, bytes) {
      files.set(path, bytes);
    },
    // Lists direct children only: '/a' gives 'b.txt' for '/a/b.txt' but nothing for '/a/c/d.txt'.
    list: async (folder) =>
      [...files.keys()]
        .filter((path) => path.slice(0, path.lastIndexOf('/')) === folder)
        .map((path) => path.slice(folder.length + 1)),
    async remove(path) {
      files.delete(path);
    },
    // The added slash spares '/ab/x' when '/a' goes, while deeper paths such as '/a/c/d.txt' go
    // too.
    async removeFolder(folder) {
      for (const path of [...files.keys()]) if (path.startsWith(`${folder}/`)) files.delete(path);
    },
  };
}
