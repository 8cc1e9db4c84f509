import { join } from 'node:path';
import { type Plugin, runnerImport } from 'vite';
import { startupTextKeys } from '../startup-text-keys.ts';
import type { LocaleFile } from '../text.ts';

const moduleId = 'virtual:text-files';
const resolvedId = `\0${moduleId}`;
const startupId = 'virtual:startup-texts';
const servedFolder = '@texts/';
const sourceFolders = ['../messages', '../words'].map((path) => join(import.meta.dirname, path));

type Files = Readonly<Record<string, LocaleFile>>;

async function buildFiles(): Promise<Files> {
  const { module } = await runnerImport<typeof import('./catalogue.ts')>(
    join(import.meta.dirname, 'catalogue.ts'),
    { configFile: false, logLevel: 'error' },
  );
  return module.localeFiles();
}

function startupModule(files: Files): string {
  const textsOf = (name: 'en' | 'zh') =>
    Object.fromEntries(startupTextKeys.map((key) => [key, files[name]?.own[key]]));
  return `export default ${JSON.stringify({ en: textsOf('en'), zh: textsOf('zh') })}`;
}

/**
 * Puts the language files together from the messages, one a locale, and tells their addresses to
 * `load-text.ts`. While serving, a changed message reloads the page.
 */
export function textFiles(): Plugin {
  let files: Promise<Files> | undefined;
  let base = '/';
  let serving = false;

  const currentFiles = (): Promise<Files> => {
    files ??= buildFiles();
    files.catch(() => {
      files = undefined;
    });
    return files;
  };

  return {
    name: 'text-files',
    configResolved(config) {
      base = config.base;
      serving = config.command === 'serve';
    },
    resolveId: {
      filter: { id: /^virtual:/ },
      handler: (id) => (id === moduleId || id === startupId ? `\0${id}` : undefined),
    },
    load: {
      filter: { id: /virtual:/ },
      async handler(id) {
        if (id === `\0${startupId}`) return startupModule(await currentFiles());
        if (id !== resolvedId) return undefined;
        const references = new Map<string, string>();
        const urls = Object.entries(await currentFiles()).map(([name, file]) => {
          if (serving) return `${name}: ${JSON.stringify(`${base}${servedFolder}${name}.json`)}`;
          const source = JSON.stringify(file);
          const reference =
            references.get(source) ??
            this.emitFile({ type: 'asset', name: `texts-${name}.json`, source });
          references.set(source, reference);
          return `${name}: import.meta.ROLLUP_FILE_URL_${reference}`;
        });
        return `export default { ${urls.join(', ')} };`;
      },
    },
    configureServer(server) {
      server.watcher.on('change', (path) => {
        if (!sourceFolders.some((folder) => path.startsWith(folder))) return;
        files = undefined;
        server.ws.send({ type: 'full-reload' });
      });
      server.middlewares.use((request, response, next) => {
        const path = request.url?.split('?')[0] ?? '';
        const name = path.slice(path.lastIndexOf('/') + 1).replace('.json', '');
        if (!path.includes(`/${servedFolder}`)) return next();
        currentFiles().then((all) => {
          const file = all[name];
          response.statusCode = file === undefined ? 404 : 200;
          response.setHeader('Content-Type', 'application/json');
          response.setHeader('Cache-Control', 'no-cache');
          response.end(JSON.stringify(file ?? null));
        }, next);
      });
    },
  };
}
