import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** Something the backend still knows after it was started anew. */
export interface KeptValue<T> {
  readonly value: T;
  /** Changes it and keeps that, before anybody is answered. */
  change<Result>(work: (value: T) => Result): Result;
}

function read<T>(path: string, initial: T): T {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return initial;
    throw error;
  }
}

export function keptValue<T>(path: string, initial: T): KeptValue<T> {
  const value = read(path, initial);
  return {
    value,
    change(work) {
      const result = work(value);
      mkdirSync(dirname(path), { recursive: true });
      writeFileSync(`${path}.new`, JSON.stringify(value, null, 2));
      renameSync(`${path}.new`, path);
      return result;
    },
  };
}
