import { appendFileSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { objectInText } from '../../src/base/json.ts';
import type { RecordEntity } from '../../src/store/records/record-entity.ts';
import type { BackendGround } from '../ground/api-service.ts';

/** What was written together, one line of the log. */
interface LogLine {
  /** Missing for what no command asked for. */
  readonly operationId?: string;
  /** As the operation left them; some may have been so before. */
  readonly entities: readonly RecordEntity[];
}

interface NumberedRecord {
  readonly record: RecordEntity;
  readonly number: number;
}

export interface ChangesPage {
  readonly records: readonly RecordEntity[];
  readonly cursor: string;
  readonly hasMore: boolean;
}

const linesIn = (path: string): readonly string[] => {
  try {
    return readFileSync(path, 'utf8').split('\n');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw error;
  }
};

/** All that was ever written for one person. Each record has a running number, anew with each change. */
export class PersonLog {
  readonly #path: string;
  /** In the order of their numbers. */
  readonly #records = new Map<string, NumberedRecord>();
  readonly #answers = new Map<string, readonly RecordEntity[]>();
  #last = 0;

  constructor(path: string) {
    this.#path = path;
    // A line that was cut off when the process ended was never answered.
    for (const line of linesIn(path)) this.#take(objectInText(line) as LogLine | undefined);
  }

  record(id: unknown): RecordEntity | undefined {
    return this.#records.get(String(id))?.record;
  }

  get records(): readonly RecordEntity[] {
    return [...this.#records.values()].map(({ record }) => record);
  }

  /** What an operation that was committed has answered. */
  answerTo(operationId: string): readonly RecordEntity[] | undefined {
    return this.#answers.get(operationId);
  }

  write(line: LogLine): void {
    mkdirSync(dirname(this.#path), { recursive: true });
    appendFileSync(this.#path, `\n${JSON.stringify(line)}`);
    this.#take(line);
  }

  changesSince(cursor: number, limit: number): ChangesPage {
    const later = [...this.#records.values()].filter(({ number }) => number > cursor);
    const page = later.slice(0, limit);
    return {
      records: page.map(({ record }) => record),
      cursor: String(page.at(-1)?.number ?? cursor),
      hasMore: later.length > page.length,
    };
  }

  #take(line: LogLine | undefined): void {
    if (!line) return;
    const { operationId, entities } = line;
    for (const record of entities) {
      if (this.record(record.id)?.revision === record.revision) continue;
      this.#last += 1;
      this.#records.delete(record.id);
      this.#records.set(record.id, { record, number: this.#last });
    }
    if (operationId) this.#answers.set(operationId, entities);
  }
}

/** The logs of everybody, read when they are first asked for. */
export class PersonLogs {
  readonly #folder: string;
  readonly #open = new Map<string, PersonLog>();

  constructor(folder: string) {
    this.#folder = folder;
  }

  of(personId: string): PersonLog {
    const log = this.#open.get(personId) ?? new PersonLog(this.#pathOf(personId));
    this.#open.set(personId, log);
    return log;
  }

  forget(personId: string): void {
    this.#open.delete(personId);
    rmSync(this.#pathOf(personId), { force: true });
  }

  #pathOf(personId: string): string {
    return join(this.#folder, `${personId}.jsonl`);
  }
}

const logsOf = new WeakMap<object, PersonLogs>();

/** Records and media write into the same logs. */
export function personLogs({
  people,
  folder,
}: Pick<BackendGround, 'people' | 'folder'>): PersonLogs {
  const logs = logsOf.get(people) ?? new PersonLogs(join(folder, 'records'));
  logsOf.set(people, logs);
  return logs;
}
