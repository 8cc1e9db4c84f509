import type { TestProject } from 'vitest/node';
import { serveApp } from '../../../tools/run/serve.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    readonly address: string;
  }
}

export default async function serveBuiltApp(project: TestProject) {
  const { address, close } = await serveApp('production');
  project.provide('address', address);
  return close;
}
