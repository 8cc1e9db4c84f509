import { Notifier } from '#base/notifier.ts';
import { type StartupFailure, startupFailureSummary } from '#base/startup-failure.ts';
import type { TakeOver } from '#platform/sole-use.ts';

/** In the order in which they run. */
export const startupStages = [
  'preferences',
  'database',
  'installation',
  'history',
  'records',
  'timezone',
  'actions',
  'account',
  'photos',
  'ready',
] as const;
export type StartupStage = (typeof startupStages)[number];

export type StartupStageStatus = 'running' | 'completed' | 'failed';

/** One stage at work, with its clock. It ends once; what is said of it later changes nothing. */
export class StartupStageRun {
  readonly stage: StartupStage;
  status: StartupStageStatus = 'running';
  failure: StartupFailure | undefined;
  readonly #progress: StartupProgress;
  readonly #startedMs: number;
  #endedMs: number | undefined;

  constructor(stage: StartupStage, progress: StartupProgress) {
    this.stage = stage;
    this.#progress = progress;
    this.#startedMs = progress.nowMs();
  }

  get elapsedMs(): number {
    return Math.floor((this.#endedMs ?? this.#progress.nowMs()) - this.#startedMs);
  }

  complete(): void {
    if (this.#end('completed')) this.#progress.notify();
  }

  fail(error: unknown): void {
    if (!this.#end('failed')) return;
    this.failure = startupFailureSummary(error);
    this.#progress.failure = this.failure;
    this.#progress.notify();
  }

  #end(status: StartupStageStatus): boolean {
    if (this.status !== 'running') return false;
    this.#endedMs = this.#progress.nowMs();
    this.status = status;
    return true;
  }
}

/** How far the start has come; it tells its listeners of every stage that begins or ends. */
export class StartupProgress extends Notifier {
  readonly runs: StartupStageRun[] = [];
  failure: StartupFailure | undefined;
  /** Set once the start as a whole has failed. */
  failed = false;
  /** Set while another tab has the app open: brings it here, and tells whether that worked. */
  takeOver: (() => Promise<TakeOver>) | undefined;
  readonly nowMs: () => number;

  constructor(nowMs: () => number = () => performance.now()) {
    super();
    this.nowMs = nowMs;
  }

  begin(stage: StartupStage): StartupStageRun {
    const run = new StartupStageRun(stage, this);
    this.runs.push(run);
    this.notify();
    return run;
  }

  recordFailure(error: unknown): void {
    this.failed = true;
    const last = this.runs.at(-1);
    if (last?.status === 'running') {
      last.fail(error);
    } else {
      this.failure = startupFailureSummary(error);
      this.notify();
    }
  }

  showOpenElsewhere(takeOver: (() => Promise<TakeOver>) | undefined): void {
    this.takeOver = takeOver;
    this.notify();
  }

  /** The report that people copy and that stands in the log. */
  get reportJson(): string {
    const stages = this.runs.map(({ stage, status, elapsedMs, failure }) => ({
      id: stage,
      status,
      elapsedMs,
      error: failure,
    }));
    return JSON.stringify({
      version: 1,
      fatal: this.failed,
      status: this.#status,
      stages,
      error: this.failure,
    });
  }

  get #status(): 'waiting' | 'completed' | 'failed' {
    if (this.failed) return 'failed';
    const ended = this.runs.length > 0 && this.runs.every(({ status }) => status !== 'running');
    if (!ended) return 'waiting';
    return this.failure ? 'failed' : 'completed';
  }
}

/** Runs the work of a stage and notes how it went; an error goes on to the caller. */
export async function runStartupStage<T>(
  stage: StartupStage,
  progress: StartupProgress,
  work: () => T | Promise<T>,
): Promise<T> {
  const run = progress.begin(stage);
  try {
    const result = await work();
    run.complete();
    return result;
  } catch (error) {
    run.fail(error);
    throw error;
  }
}

/** The stage that a notice names: the first that failed, else the one at work, else the last. */
export function startupNoticeStage({ runs, failed }: StartupProgress): StartupStage | undefined {
  const first = (status: StartupStageStatus) => runs.find((run) => run.status === status);
  return ((failed && first('failed')) || first('running') || runs.at(-1))?.stage;
}
