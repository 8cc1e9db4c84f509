export function splitPath(path: string): { readonly folder: string; readonly name: string } {
  const end = path.lastIndexOf('/');
  return { folder: path.slice(0, end), name: path.slice(end + 1) };
}

/** A folder of the browser's private files; a "/" leads to the top. */
export async function folderAt(
  path: string,
  options: { readonly create?: boolean } = {},
): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory();
  for (const name of path.split('/').filter((part) => part !== ''))
    folder = await folder.getDirectoryHandle(name, options);
  return folder;
}
