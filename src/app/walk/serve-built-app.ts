import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';
import { serveApp } from '../../../tools/run/serve.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    readonly address: string;
  }
}

export default async function serveBuiltApp(project: TestProject) {
  const folder = mkdtempSync(join(tmpdir(), 'standin-'));
  process.env.STANDIN_DATA = folder;
  const { address, close } = await serveApp('production');
  project.provide('address', address);
  return async () => {
    await close();
    rmSync(folder, { recursive: true });
  };
}
