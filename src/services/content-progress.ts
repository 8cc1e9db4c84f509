import { logUsage, type UsageEvents } from '#base/usage-log.ts';

export type ContentKind = 'hexagram' | 'term' | 'natal' | 'classic' | 'kb';

/** What was read is told by its id, except for what says something of the reader's birth. */
const fieldsOf = (kind: ContentKind, id: string | undefined): UsageEvents['content_open'] =>
  id === undefined || kind === 'natal' ? { kind } : { kind, id };

export function logContentOpen(kind: ContentKind, id?: string): void {
  logUsage('content_open', fieldsOf(kind, id));
}

const quarters = ['0', '25', '50', '75', '100'] as const;

/** Tells in quarters how far a text was read, each of them once. */
export class ContentProgressTracker {
  readonly #kind: ContentKind;
  readonly #id: string | undefined;
  #highest = -1;

  constructor(kind: ContentKind, id?: string) {
    this.#kind = kind;
    this.#id = id;
  }

  start(): void {
    logContentOpen(this.#kind, this.#id);
    this.report(0);
  }

  report(share: number): void {
    if (!Number.isFinite(share)) return;
    const quarter = share >= 0.95 ? 4 : Math.max(0, Math.min(3, Math.floor(share * 4)));
    if (quarter <= this.#highest) return;
    this.#highest = quarter;
    const pct_bucket = quarters[quarter]!;
    logUsage('content_progress', { ...fieldsOf(this.#kind, this.#id), pct_bucket });
  }
}
