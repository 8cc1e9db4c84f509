import { join } from 'node:path';
import { type Plugin, runnerImport } from 'vite';

const folder = import.meta.dirname;
const sources = [folder, join(folder, '../../texts')];

async function rewritePacks(): Promise<void> {
  const { module } = await runnerImport<typeof import('./write-packs.ts')>(
    join(folder, 'write-packs.ts'),
    { configFile: false, logLevel: 'error' },
  );
  module.writePacks();
}

/** While serving, the packs follow their texts. */
export const contentPacksFollow = (): Plugin => ({
  name: 'content-packs-follow',
  apply: 'serve',
  configureServer({ watcher, config }) {
    // One at a time: an older run that ended last would bring old texts back.
    let lastRun = Promise.resolve();
    let isNextWaiting = false;
    watcher.on('all', (_event, path) => {
      if (isNextWaiting || !sources.some((source) => path.startsWith(source))) return;
      isNextWaiting = true;
      lastRun = lastRun.then(() => {
        isNextWaiting = false;
        return rewritePacks().catch((error) => config.logger.error(String(error)));
      });
    });
  },
});
