/** What one build of the app consists of, as paths on its own address. */
export interface OfflineFiles {
  /** The page itself, in full. */
  readonly page: string;
  /** Scripts and texts: without these some part of the app would not open. */
  readonly code: readonly string[];
  /** Tables, letters and sounds. */
  readonly others: readonly string[];
}

/** Where the server tells of the newest build. */
export const filesPath = '/offline-files.json';
