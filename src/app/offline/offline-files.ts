export interface FileList {
  /** Scripts and texts: without these some part of the app would not open. */
  readonly code: readonly string[];
  /** Tables, letters and sounds. */
  readonly others: readonly string[];
}

/** What one build of the app consists of, as paths on its own address. */
export interface OfflineFiles extends FileList {
  /** The page itself, in full. */
  readonly page: string;
  /** What only the readers of a locale need besides, by its name. */
  readonly readers: Readonly<Record<string, FileList>>;
}

/** Where the server tells of the newest build. */
export const filesPath = '/offline-files.json';

/** What readers of these locales need of a build. */
export function filesFor(
  { readers, code, others }: OfflineFiles,
  locales: readonly string[],
): FileList {
  const lists = [{ code, others }, ...locales.flatMap((name) => readers[name] ?? [])];
  return {
    code: lists.flatMap((list) => list.code),
    others: lists.flatMap((list) => list.others),
  };
}
