import { join } from 'node:path';
import { type Plugin, runnerImport } from 'vite';

const folder = import.meta.dirname;
const sources = [folder, join(folder, '../../texts')];

/** While serving, the packs follow their texts. */
export const contentPacksFollow = (): Plugin => ({
  name: 'content-packs-follow',
  apply: 'serve',
  configureServer({ watcher, config }) {
    watcher.on('all', async (_event, path) => {
      if (!sources.some((source) => path.startsWith(source))) return;
      try {
        const { module } = await runnerImport<typeof import('./write-packs.ts')>(
          join(folder, 'write-packs.ts'),
          { configFile: false, logLevel: 'error' },
        );
        module.writePacks();
      } catch (error) {
        config.logger.error(String(error));
      }
    });
  },
});
