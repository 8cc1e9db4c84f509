/** The app's own files. Paths begin with "/"; nobody else reads what is written here. */
export interface Files {
  /** Where the app keeps its documents, or nothing when the browser keeps no files. */
  documentsFolder(): Promise<string | undefined>;
  /** The file's content, read from the disk as it is needed. */
  read(path: string): Promise<Blob | undefined>;
  /** Complete or not there at all, whatever happens meanwhile; missing folders are made. */
  write(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void>;
  /** The names of the files in a folder, not of those in its folders. */
  list(folder: string): Promise<readonly string[]>;
  /** A file that isn't there counts as removed. */
  remove(path: string): Promise<void>;
  /** Takes along all that is in it. A folder that isn't there counts as removed. */
  removeFolder(path: string): Promise<void>;
}
