import { countConflicts, countQueued } from '../records/outbox.ts';
import type { RecordCommand } from '../records/record-command.ts';
import { type PullParts, pullChanges } from './pull-changes.ts';
import { type PushOutcome, pushQueued } from './push-command.ts';
import { isTransientSyncError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';
import type { SyncReports, SyncStep } from './sync-reports.ts';

type PassWork = (token: SyncPassToken) => Promise<void>;

/** What the answering service does along with the passes. */
export interface AnsweringJobs {
  /** The last step of a pass, which may bring once more what is new. */
  dispatch(token: SyncPassToken, fetchChanges: () => Promise<void>): Promise<void>;
  /** Questions that waited for their reading may go out now. */
  passEnded(): void;
}

interface PassParts extends SyncParts, PullParts {
  readonly reports: SyncReports;
  /** Brings what a guest had kept into the account. */
  readonly carryGuest: PassWork | undefined;
  readonly dispatchJobs: AnsweringJobs['dispatch'] | undefined;
  readonly push: (token: SyncPassToken, command: RecordCommand) => Promise<PushOutcome>;
  /** Something that the account row tells may have changed. */
  readonly changed: () => void;
}

interface StepFailure {
  readonly step: SyncStep;
  readonly error: unknown;
}

/** One pass, as far as it has come. */
export class SyncPass {
  readonly failures: StepFailure[] = [];
  step: SyncStep = 'changes';
  /** Whether the account's changes were here before anything went out. */
  isPulled = false;
  pulled = 0;
  pushed = 0;
  /** The answer to the last change that the account didn't take. */
  conflictCode: string | undefined;
  readonly #parts: PassParts;
  readonly #token: SyncPassToken;
  readonly #startedAt: number;

  constructor(parts: PassParts, token: SyncPassToken) {
    this.#parts = parts;
    this.#token = token;
    this.#startedAt = parts.store.now();
  }

  get elapsedMs(): number {
    return this.#parts.store.now() - this.#startedAt;
  }

  /** What makes the next pass wait. */
  get transientError(): unknown {
    return this.failures.map(({ error }) => error).find(isTransientSyncError);
  }

  /** Changes come in, changes go out. A step that fails is noted, and the next one begins. */
  async run(): Promise<void> {
    const { carryGuest, dispatchJobs } = this.#parts;
    const pull = () => this.#pull();
    this.isPulled = await this.#attempt('changes', pull);
    if (!this.isPulled && this.transientError !== undefined) return;
    if (carryGuest) await this.#attempt('carry', () => carryGuest(this.#token));
    await this.#push();
    if (this.pushed > 0) await this.#attempt('changes', pull);
    if (dispatchJobs) await this.#attempt('jobs', () => dispatchJobs(this.#token, pull));
  }

  async #pull(): Promise<void> {
    const { reports, changed, beginPull } = this.#parts;
    const token = this.#token;
    const endPull = await token.during(beginPull(token.recordScope));
    this.pulled += await pullChanges(this.#parts, token, {
      tookIn: changed,
      skippedSome: () => reports.failed(new SyntaxError('record'), { step: 'changes' }),
    });
    await token.during(endPull());
  }

  async #push(): Promise<void> {
    const { store, push } = this.#parts;
    const token = this.#token;
    if ((await token.during(countQueued(store.database, token.recordScope))) === 0) return;
    this.step = 'push';
    const { error, conflictCode } = await pushQueued(this.#parts, token, async (...sent) => {
      const outcome = await push(...sent);
      if (outcome.isCommitted) this.pushed += 1;
      return outcome;
    });
    if (error !== undefined) this.failures.push({ step: 'push', error });
    // A mark that another device was quicker with has gone out anew.
    const isLeft = conflictCode !== undefined && (await token.during(this.#hasConflicts()));
    this.conflictCode = isLeft ? conflictCode : undefined;
  }

  async #hasConflicts(): Promise<boolean> {
    return (await countConflicts(this.#parts.store.database, this.#token.recordScope)) > 0;
  }

  async #attempt(step: SyncStep, work: () => Promise<void>): Promise<boolean> {
    this.step = step;
    try {
      await this.#token.during(work());
      return true;
    } catch (error) {
      if (!this.#token.isCurrent) throw error;
      this.failures.push({ step, error });
      this.#parts.reports.failed(error, { step, ms: this.elapsedMs });
      return false;
    }
  }
}
