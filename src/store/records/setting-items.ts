export type ItemPayload = Readonly<Record<string, unknown>>;

export interface ItemChange {
  readonly kind: string;
  readonly id: string;
  /** Without a payload the item is deleted. */
  readonly payload: ItemPayload | undefined;
}

/** The small items kept for each account scope, settings among them: what the settings ask of them. */
export interface SettingItems {
  /** The payload of an item that is there and not deleted. */
  findLive(scope: string, kind: string, id: string): ItemPayload | undefined;
  /** Stores the changes that differ from what is there, and completes when they are kept. */
  setItemValues(scope: string, changes: readonly ItemChange[]): Promise<void>;
  /** Tells of each change that was stored, whoever made it. */
  listenStored(listener: (scope: string, changes: readonly ItemChange[]) => void): () => void;
}
