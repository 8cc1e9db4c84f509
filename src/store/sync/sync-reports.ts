/*
 * Turns the course of sync passes into usage log lines and keeps them few: repeated failures thin
 * out by powers of two, good passes are told about once an hour, and whatever waits is told once
 * at each age level. The last hour and the levels told are kept in the database for each scope, so
 * they outlive a restart; the failure counts are in memory alone and a good pass clears them.
 * `outbox` is only read here, so whoever owns the reports has to refresh it before asking for one,
 * or ages and pending counts are stale.
 */
import { classifyError } from '#backend/telemetry/classify-error.ts';
import { isKnownCode } from '#backend/telemetry/error-codes.ts';
import { integerOf, numberOf, objectIn } from '#base/json.ts';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import type { Network } from '#platform/network.ts';
import { type Intent, listIntents } from '../records/intents.ts';
import { emptyOutbox, type OutboxSummary } from '../records/outbox.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import type { RecordStore } from '../records/record-store.ts';
import { isNetworkFailure } from './sync-errors.ts';

export type SyncStep = UsageWord<'sync_fail', 'op'>;
/** Why a pass began. */
export type SyncReason = UsageWord<'sync_pass', 'trigger'>;
type Age = UsageWord<'sync_stall', 'age'>;
type CommandKind = UsageWord<'sync_fail', 'kind'>;

export interface PassReport {
  readonly outcome: 'ok' | 'failed' | 'partial' | 'timeout';
  readonly trigger: SyncReason;
  readonly step?: SyncStep;
  readonly error?: unknown;
  readonly ms: number;
  readonly pushed: number;
  readonly pulled: number;
}

interface Failure {
  readonly step: SyncStep;
  readonly command?: string;
  readonly ms?: number;
}

/**
 * `satisfies` makes the type check fail for a name that the usage log doesn't know, while `as
 * const` keeps the literal names, so that what `find` returns is a `CommandKind`.
 */
const namedCommands = [
  'create_entry',
  'update_entry',
  'create_conversation',
  'append_attachment',
  'append_note',
  'complete_action',
] as const satisfies readonly CommandKind[];

/**
 * Everything beginning with `import_` counts as one kind, and a command that isn't in the list,
 * such as `edit_note`, is told as `other`.
 */
function syncCommandKind(command: string): CommandKind {
  if (command.startsWith('import_')) return 'import';
  return namedCommands.find((name) => name === command) ?? 'other';
}

/** The error in words that may be told. */
function toldError(error: unknown) {
  const { domain, code, status } = classifyError(error);
  return { domain, code: isKnownCode(domain, code) ? code : 'other', status };
}

const second = 1000;
/**
 * The levels must stay in ascending order: `stalls` takes the last one that has been reached, and
 * stores its index.
 */
const stallLevels = [
  ['1m', 60 * second],
  ['10m', 600 * second],
  ['1h', 3600 * second],
  ['1d', 86_400 * second],
] as const;

const oldestSeconds = 30 * 24 * 3600;
const hourMs = 3600 * second;

/**
 * Taking 1 away flips the lowest set bit and those below it: 4 & 3 is 0, but 6 & 5 is 4. Zero
 * would pass too, but the counts begin at 1.
 */
const isPowerOfTwo = (count: number): boolean => (count & (count - 1)) === 0;

function countUp(counts: Map<string, number>, key: string): number {
  const count = (counts.get(key) ?? 0) + 1;
  counts.set(key, count);
  return count;
}

/** Tells how passes went. Whatever happens here, no pass ever notices. */
export class SyncReports {
  outbox: OutboxSummary = emptyOutbox;
  readonly #store: RecordStore;
  readonly #network: Network;
  readonly #failures = new Map<string, number>();
  readonly #failedPasses = new Map<string, number>();
  #failStreak = 0;
  /**
   * Holds a meaning only while `#failStreak` is above 0; the first failure after a good pass sets
   * it anew.
   */
  #firstFailAt = 0;
  #failStep: SyncStep | undefined;

  constructor(store: RecordStore, network: Network) {
    this.#store = store;
    this.#network = network;
  }

  /** How long the oldest change has been waiting. */
  get oldestAgeSeconds(): number | undefined {
    const { oldest } = this.outbox;
    if (!oldest) return undefined;
    const age = Math.trunc((this.#store.now() - oldest.createdAt) / second);
    // A clock that was set back would give a negative age, which becomes 0; the upper end is 30
    // days, or 2,592,000 seconds.
    return Math.min(Math.max(age, 0), oldestSeconds);
  }

  get #waiting() {
    const oldest = this.oldestAgeSeconds;
    // An age of 0 is still told; the field is left out only when nothing waits.
    return { pending: this.outbox.queuedCount, ...(oldest !== undefined && { oldest_s: oldest }) };
  }

  /** Tells those without a network from those whom the backend let down. */
  #reach(error: unknown) {
    return isNetworkFailure(error) && !this.#network.isThere.value
      ? ({ net: 'none' } as const)
      : {};
  }

  /** The same failure is told the 1st, 2nd, 4th, 8th time, and so on. */
  failed(error: unknown, { step, command, ms }: Failure): void {
    const isOfCommand = step === 'push' || step === 'media';
    const kind = isOfCommand && command !== undefined ? syncCommandKind(command) : undefined;
    const { domain, code, status } = toldError(error);
    // Failures are the same when step, kind and code agree. The count rises even when nothing is
    // told, so of six alike the 1st, 2nd and 4th appear.
    const streak = countUp(this.#failures, `${step}|${kind ?? null}|${domain}:${code}`);
    if (!isPowerOfTwo(streak)) return;
    logUsage('sync_fail', {
      op: step,
      ...(kind !== undefined && { kind }),
      error_domain: domain,
      error_code: code,
      ...(status !== undefined && { http_status: status }),
      streak,
      ...this.#waiting,
      ...(ms !== undefined && { ms }),
      ...this.#reach(error),
    });
  }

  runsLong(): void {
    logUsage('sync_stall', { what: 'pass', age: '1m', pending: this.outbox.queuedCount });
  }

  async passEnded(scope: string, report: PassReport): Promise<void> {
    const isWorthTelling =
      report.outcome === 'ok' ? await this.#recovered(scope) : this.#failedAgain(report);
    // A streak is at least 1, so only `false` ends here. `true` stands for a good pass, which has
    // no streak to tell.
    if (!isWorthTelling) return;
    const { outcome, trigger, step, error, ms, pushed, pulled } = report;
    logUsage('sync_pass', {
      outcome,
      trigger,
      ...(step && { op: step }),
      ...(isWorthTelling !== true && { streak: isWorthTelling }),
      ms,
      pushed,
      pulled,
      ...this.#waiting,
      ...this.#reach(error),
    });
  }

  /** A good pass is told once an hour. */
  async #recovered(scope: string): Promise<boolean> {
    const nowMs = this.#store.now();
    // A recovery is told whatever the hourly limit says, and before the reset below, which wipes
    // the numbers it needs.
    if (this.#failStreak > 0)
      logUsage('sync_recovered', {
        fails: this.#failStreak,
        down_s: Math.trunc((nowMs - this.#firstFailAt) / second),
        ...(this.#failStep && { op: this.#failStep }),
      });
    this.#failStreak = 0;
    this.#failures.clear();
    this.#failedPasses.clear();
    const { database } = this.#store;
    const toldAt = integerOf(await getMeta(database, scope, 'sync-pass-reported'));
    if (toldAt !== undefined && nowMs - toldAt < hourMs) return false;
    await putMeta(database, scope, 'sync-pass-reported', nowMs);
    return true;
  }

  #failedAgain({ outcome, step, error }: PassReport): number | false {
    if (this.#failStreak === 0) this.#firstFailAt = this.#store.now();
    // This counts failed passes of whatever kind, while the streak below counts those alike: after
    // two timeouts and one other failure it is 3, and that streak is 1.
    this.#failStreak += 1;
    this.#failStep = step;
    const key = `${outcome}|${step}|${toldError(error).code}`;
    const streak = countUp(this.#failedPasses, key);
    return isPowerOfTwo(streak) && streak;
  }

  /** Tells once at each level how long the oldest change and the questions have been waiting. */
  async stalls(scope: string): Promise<void> {
    const { database } = this.#store;
    const told = objectIn(await getMeta(database, scope, stallsKey)) ?? {};
    // Built anew each time, so the entries of changes and questions that no longer wait drop out
    // of what is stored.
    const levels: Record<string, number> = {};
    const check = (key: string, since: number | undefined, tell: (age: Age) => void) => {
      if (since === undefined) return;
      const waitedMs = this.#store.now() - since;
      // After 700 seconds this is 1, the level `10m`; under a minute it is -1, the same as never
      // told, so nothing is said.
      const level = stallLevels.findLastIndex(([, fromMs]) => waitedMs >= fromMs);
      const toldLevel = integerOf(told[key]) ?? -1;
      // The higher level is kept, so a clock that is set back doesn't make a level be told twice.
      levels[key] = Math.max(level, toldLevel);
      if (level > toldLevel) tell(stallLevels[level]![0]);
    };
    const { oldest } = this.outbox;
    if (oldest)
      check(`command:${oldest.operationId}`, oldest.createdAt, (age) => this.#commandStalls(age));
    for (const intent of await listIntents(this.#store, scope))
      if (isWaiting(intent))
        check(
          `question:${intent.id}`,
          numberOf(intent.queuedAt) ?? numberOf(intent.createdAt),
          (age) =>
            logUsage('sync_stall', { what: 'question', age, pending: this.outbox.queuedCount }),
        );
    // Unchanged levels cost no write, and null takes the place of an empty record.
    if (!haveSameLevels(told, levels))
      await putMeta(database, scope, stallsKey, Object.keys(levels).length > 0 ? levels : null);
  }

  #commandStalls(age: Age): void {
    const { oldest, queuedCount } = this.outbox;
    if (!oldest) return;
    const { command, attempts, lastError } = oldest;
    // The last error goes along only if it looks like a plain code: lower-case letters, digits and
    // underscores, 60 at most. Wording of another form stays out of the log.
    logUsage('sync_stall', {
      what: 'command',
      age,
      kind: syncCommandKind(command),
      attempts,
      pending: queuedCount,
      ...(lastError !== undefined &&
        /^[a-z0-9_]{1,60}$/.test(lastError) && { error_domain: 'api', error_code: lastError }),
    });
  }
}

const stallsKey = 'stall-reported';

export const isWaiting = ({ state }: Intent): boolean => state === 'queued';

function haveSameLevels(
  a: Readonly<Record<string, unknown>>,
  b: Readonly<Record<string, unknown>>,
): boolean {
  // With equal counts, finding each key of one with the same value in the other is enough; the
  // other can't hold a further key.
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => a[key] === b[key]);
}
