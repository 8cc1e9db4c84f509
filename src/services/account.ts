import { type Listenable, Notifier } from '#base/notifier.ts';

/** Who uses the app, as far as start-up and the screens ask; it tells of every change. */
export interface AccountService extends Listenable {
  /** Set while somebody is signed in. */
  readonly accountId: string | undefined;
  ensureSessionRestored(): Promise<void>;
  refreshProfile(): Promise<void>;
  loadSignInConfig(): Promise<void>;
}

/** Everybody is a guest. */
export class GuestAccount extends Notifier implements AccountService {
  readonly accountId = undefined;
  async ensureSessionRestored() {}
  async refreshProfile() {}
  async loadSignInConfig() {}
}
