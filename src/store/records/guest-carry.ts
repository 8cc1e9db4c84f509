import { claimKind } from './guest-claims.ts';
import type { ItemStore } from './item-store.ts';
import type { ItemChange, ItemPayload } from './setting-items.ts';
import { guestScope } from './user-scope.ts';

/** What one account takes over from the guest. Claims see to it that each piece goes to one only. */
export class GuestCarry {
  readonly accountId: string;
  /** The claims that have changed, to be kept with all that was taken. */
  readonly claims: ItemChange[] = [];
  readonly #items: ItemStore;

  constructor(items: ItemStore, accountId: string) {
    this.#items = items;
    this.accountId = accountId;
  }

  /** Tells whether the account may have a piece, which then is carried. */
  take(id: string, version: string): boolean {
    const claim = this.claimOf(id, version);
    const isOpen = !claim || (claim.accountId === this.accountId && claim.carried !== true);
    if (isOpen) this.claim(id, { accountId: this.accountId, version, carried: true });
    return isOpen;
  }

  /** The claim on a piece as it is now; none if it has changed since. */
  claimOf(id: string, version: string): ItemPayload | undefined {
    const claim = this.lastClaimOf(id);
    return claim?.version === version ? claim : undefined;
  }

  /** The claim on a piece as it was when that was last carried. */
  lastClaimOf(id: string): ItemPayload | undefined {
    return this.#items.findLive(guestScope, claimKind, id);
  }

  claim(id: string, payload: ItemPayload): void {
    this.claims.push({ kind: claimKind, id, payload });
  }
}
