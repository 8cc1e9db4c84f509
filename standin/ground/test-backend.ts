/*
 * Opens a backend on a temporary folder that is removed when the test finishes. Changing
 * time.nowMs moves its clock.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { apiServices } from '../services.ts';
import type { MakeApiService } from './api-service.ts';
import { openBackend } from './backend.ts';

/** A backend for one test, with a clock that the test moves. */
export function testBackend(services: readonly MakeApiService[] = apiServices) {
  const folder = mkdtempSync(join(tmpdir(), 'standin-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const time = { nowMs: Date.UTC(2026, 5, 1) };
  const told: string[] = [];
  const start = () =>
    openBackend({
      clock: { now: () => time.nowMs },
      folder,
      services,
      tell: (line) => told.push(line),
    });
  // Calling start again opens a second backend on the same folder, clock and told lines, as after
  // a restart; people and switches here stay those of the first.
  return { ...start(), start, time, told, folder };
}
