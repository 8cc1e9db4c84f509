export interface WatchStatus {
  readonly isAppInstalled: boolean;
  readonly isComplicationActive: boolean;
  /** When the watch last received anything. */
  readonly updatedAtMs?: number;
}

export interface WatchLink {
  /** Nothing while no watch is paired. */
  status(): Promise<WatchStatus | undefined>;
}

/** Browsers know of none. */
export const noWatch: WatchLink = { status: async () => undefined };
