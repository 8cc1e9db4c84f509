import { join } from 'node:path';
import type { Rollup } from 'vite';

interface Modules {
  getModuleInfo(id: string): Pick<Rollup.ModuleInfo, 'importedIds'> | null;
}

/** What is loaded one after the other before the first page shows. */
const steps = [
  { chunk: null, root: 'app/main.tsx' },
  { chunk: 'start-up', root: 'app/startup/launch-app.ts' },
  { chunk: 'first-page', root: 'casting/home/home.page.tsx' },
] as const;

export const earlyChunkNames = steps.flatMap(({ chunk }) => chunk ?? []);

type Chunk = (typeof steps)[number]['chunk'];

/** Each module belongs to the first step that needs it. */
function chunksByModule(modules: Modules): ReadonlyMap<string, Chunk> {
  const chunks = new Map<string, Chunk>();
  for (const { chunk, root } of steps) {
    const waiting = [join(import.meta.dirname, '../../..', root)];
    for (const id of waiting) {
      if (chunks.has(id)) continue;
      chunks.set(id, chunk);
      waiting.push(...(modules.getModuleInfo(id)?.importedIds ?? []));
    }
  }
  return chunks;
}

/**
 * Keeps all that a step of the start needs in one file. What other pages need as well would else
 * come in many small ones, and each costs a way to the server and back.
 */
export function earlyChunks() {
  let known: ReadonlyMap<string, Chunk> | undefined;
  return {
    includeDependenciesRecursively: false,
    name(id: string, modules: Modules): Chunk {
      known ??= chunksByModule(modules);
      return known.get(id) ?? null;
    },
  };
}
