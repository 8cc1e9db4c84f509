import { readdirSync } from 'node:fs';
import { join, relative } from 'node:path';
import { type Plugin, type Rollup, runnerImport } from 'vite';

const folder = import.meta.dirname;
const project = join(folder, '../..');
const sources = [folder, join(project, 'texts')];

async function packWriter(): Promise<typeof import('./write-packs.ts')> {
  const { module } = await runnerImport<typeof import('./write-packs.ts')>(
    join(folder, 'write-packs.ts'),
    { configFile: false, logLevel: 'error' },
  );
  return module;
}

/** The packs that the app brings along. The old books come when they are read. */
const packsOfApp = (): readonly string[] =>
  readdirSync(join(project, 'assets/packs'), { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => relative(project, join(parentPath, name)).replaceAll('\\', '/'))
    .filter((path) => !path.startsWith('assets/packs/classics/'));

function checkPacksIn(bundle: Rollup.OutputBundle): void {
  const taken = Object.values(bundle).flatMap((output) =>
    output.type === 'asset' ? output.originalFileNames : [],
  );
  const lost = packsOfApp().find((path) => !taken.includes(path));
  if (lost) throw new Error(`The app doesn’t take in ${lost}`);
}

/** Makes the content packs before anything reads them. While serving, they follow their texts. */
export const contentPacksFollow = (): Plugin => ({
  name: 'content-packs-follow',
  async configResolved({ command, logger }) {
    try {
      const { writePacks } = await packWriter();
      writePacks();
    } catch (error) {
      if (command === 'build') throw error;
      logger.error(String(error));
    }
  },
  generateBundle(_options, bundle) {
    checkPacksIn(bundle);
  },
  configureServer({ watcher, config }) {
    // One at a time: an older run that ended last would bring old texts back.
    let lastRun = Promise.resolve();
    let isNextWaiting = false;
    watcher.on('all', (_event, path) => {
      if (isNextWaiting || !sources.some((source) => path.startsWith(source))) return;
      isNextWaiting = true;
      lastRun = lastRun.then(async () => {
        isNextWaiting = false;
        try {
          const { writePacks, writeTextTables } = await packWriter();
          writePacks();
          writeTextTables();
        } catch (error) {
          config.logger.error(String(error));
        }
      });
    });
  },
});
