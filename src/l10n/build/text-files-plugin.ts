import { join } from 'node:path';
import { type Plugin, runnerImport } from 'vite';
import { startupTextKeys } from '../startup-text-keys.ts';
import type { LocaleFile } from '../text.ts';

const moduleId = 'virtual:text-files';
const startupId = 'virtual:startup-texts';
const servedFolder = '@texts/';
const sourceFolders = ['../messages', '../words', '../../../texts', '../../../assets/legal'].map(
  (path) => join(import.meta.dirname, path),
);

/** The files of one kind by the locales they are for. */
type Files = Readonly<Record<string, unknown>>;

interface AllFiles {
  readonly texts: Readonly<Record<string, LocaleFile>>;
  readonly sets: Readonly<Record<string, Files>>;
}

async function buildFiles(): Promise<AllFiles> {
  const { module } = await runnerImport<typeof import('./catalogue.ts')>(
    join(import.meta.dirname, 'catalogue.ts'),
    { configFile: false, logLevel: 'error' },
  );
  return { texts: module.localeFiles(), sets: module.textSetFiles() };
}

function startupModule({ texts }: AllFiles): string {
  const textsOf = (name: 'en' | 'zh') =>
    Object.fromEntries(startupTextKeys.map((key) => [key, texts[name]?.own[key]]));
  return `export default ${JSON.stringify({ en: textsOf('en'), zh: textsOf('zh') })}`;
}

/** A script with the address of each file; those of the same content share one. */
function addressModule(
  { texts, sets }: AllFiles,
  address: (name: string, file: unknown) => string,
) {
  const urlsOf = (kind: string, files: Files): string => {
    const urls = Object.entries(files).map(
      ([locale, file]) => `${locale}: ${address(`${kind}-${locale}`, file)}`,
    );
    return `{ ${urls.join(', ')} }`;
  };
  const setUrls = Object.entries(sets).map(([name, files]) => `${name}: ${urlsOf(name, files)}`);
  return `export const textUrls = ${urlsOf('texts', texts)};
export const setUrls = { ${setUrls.join(', ')} };`;
}

/**
 * Puts the language files together, one a locale and set, and tells their addresses to
 * `load-text.ts`. While serving, a changed text reloads the page.
 */
export function textFiles(): Plugin {
  let files: Promise<AllFiles> | undefined;
  let base = '/';
  let serving = false;

  const currentFiles = (): Promise<AllFiles> => {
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
        if (id !== `\0${moduleId}`) return undefined;
        return addressModule(await currentFiles(), (name, file) => {
          if (serving) return JSON.stringify(`${base}${servedFolder}${name}.json`);
          const source = JSON.stringify(file);
          const reference = this.emitFile({ type: 'asset', name: `${name}.json`, source });
          return `import.meta.ROLLUP_FILE_URL_${reference}`;
        });
      },
    },
    configureServer(server) {
      server.watcher.on('all', (_event, path) => {
        if (!sourceFolders.some((folder) => path.startsWith(folder))) return;
        files = undefined;
        server.ws.send({ type: 'full-reload' });
      });
      server.middlewares.use((request, response, next) => {
        const path = request.url?.split('?')[0] ?? '';
        if (!path.includes(`/${servedFolder}`)) return next();
        const [kind = '', locale = ''] = path
          .slice(path.lastIndexOf('/') + 1)
          .replace('.json', '')
          .split('-');
        currentFiles().then(({ texts, sets }) => {
          const file = { ...sets, texts }[kind]?.[locale];
          response.statusCode = file === undefined ? 404 : 200;
          response.setHeader('Content-Type', 'application/json');
          response.setHeader('Cache-Control', 'no-cache');
          response.end(JSON.stringify(file ?? null));
        }, next);
      });
    },
  };
}
