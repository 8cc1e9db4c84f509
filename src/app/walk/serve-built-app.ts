/*
 * Builds the app once for all walks, serves it, and provides the address that they inject. The
 * function it returns is run by Vitest at the end, and closes the server before its folder is
 * removed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';
import { buildApp, serveApp } from '../../../tools/run/serve.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    readonly address: string;
  }
}

/** React and others look here for whether they are to check themselves, as they do in tests. */
async function buildForPeople(): Promise<void> {
  // Vitest sets this to "test", so it is changed for the build alone and then put back.
  const { NODE_ENV } = process.env;
  process.env.NODE_ENV = 'production';
  await buildApp('trial');
  process.env.NODE_ENV = NODE_ENV;
}

export default async function serveBuiltApp(project: TestProject) {
  await buildForPeople();
  const folder = mkdtempSync(join(tmpdir(), 'standin-'));
  // Set before the server starts, so that it can be read from the beginning.
  process.env.STANDIN_DATA = folder;
  const { address, close } = await serveApp('trial');
  project.provide('address', address);
  return async () => {
    await close();
    rmSync(folder, { recursive: true });
  };
}
