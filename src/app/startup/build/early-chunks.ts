import { join } from 'node:path';
import type { Plugin, Rollup } from 'vite';

interface Modules {
  getModuleInfo(id: string): Pick<Rollup.ModuleInfo, 'importedIds'> | null;
}

/** What is loaded one after the other until the first page shows, and the first card. */
const steps = [
  { chunk: 'main', root: 'app/main.tsx' },
  { chunk: 'start-up', root: 'app/startup/launch-app.ts' },
  { chunk: 'first-page', root: 'casting/home/home.page.tsx' },
  { chunk: 'first-card', root: 'reading/card/sign-viewer.page.tsx' },
] as const;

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
    name(id: string, modules: Modules): Chunk | null {
      known ??= chunksByModule(modules);
      return known.get(id) ?? null;
    },
  };
}

/**
 * Has the browser compile these files whole while they come. It would else compile each function
 * when the page first waits for it.
 */
export function compileEarly(): Plugin {
  const isEarly = ({ name, isEntry }: Rollup.OutputChunk) =>
    isEntry || steps.some(({ chunk }) => chunk === name);
  return {
    name: 'compile-early',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        // The lines of one with a source map have to stay where they are.
        for (const file of Object.values(bundle))
          if (file.type === 'chunk' && isEarly(file) && !file.map)
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
      },
    },
  };
}
