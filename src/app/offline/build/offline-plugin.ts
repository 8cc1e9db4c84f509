/*
 * Adds to the finished build what an offline start needs: a list of its files, the web manifest
 * with its pictures, and a service worker from a build of its own. The list is sorted twice, by
 * which locales read a file and by whether it is code. The dev server gets none of these; it mends
 * broken addresses and answers the worker's path with a script that unregisters itself.
 */
import { readFileSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { build, type Connect, type Plugin, type Rolldown } from 'vite';
import { type LocaleName, localeNames } from '../../../l10n/locales.ts';
import { type FileList, filesPath, type OfflineFiles } from '../offline-files.ts';
import { readersOfFile } from './readers.ts';
import { webManifest } from './web-manifest.ts';

const pagePath = 'index.html';
const workerPath = 'service-worker.js';
const manifestPath = 'manifest.webmanifest';
const source = join(import.meta.dirname, '../service-worker.ts');
const brandFolder = join(import.meta.dirname, '../../../../assets/brand');

/** Without scripts and texts the app would not open. */
const codeTypes = ['.js', '.css', '.wasm', '.json'];

function offlineFiles(bundle: Rolldown.OutputBundle): OfflineFiles {
  const page = bundle[pagePath];
  if (page?.type !== 'asset') throw new Error('The build has no page');
  const files = Object.values(bundle)
    .filter(({ fileName }) => fileName !== pagePath && fileName !== manifestPath)
    .filter(({ fileName }) => extname(fileName) !== '.map')
    .map((file) => ({ path: `/${file.fileName}`, readers: readersOfFile(file) }));
  // Splits by extension and keeps the order: "/assets/a.js" goes to code, "/assets/b.woff2" to
  // others.
  const listOf = (chosen: typeof files): FileList => {
    const paths = chosen.map(({ path }) => path);
    const isCode = (path: string) => codeTypes.includes(extname(path));
    return { code: paths.filter(isCode), others: paths.filter((path) => !isCode(path)) };
  };
  // Comparing lengths is enough, because readersOfFile names no locale twice.
  const isForAll = ({ readers }: (typeof files)[number]) => readers.length === localeNames.length;
  // A file with several readers stands in the list of each: one for "zh" and "ja" appears in both,
  // but not in the common list.
  const ownOf = (name: LocaleName) =>
    listOf(files.filter((file) => !isForAll(file) && file.readers.includes(name)));
  return {
    page: String(page.source),
    ...listOf(files.filter(isForAll)),
    readers: Object.fromEntries(localeNames.map((name) => [name, ownOf(name)])),
  };
}

/** The worker is built for itself: it can't share a file with the app. */
async function buildWorker(): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: source, output: { format: 'iife' } } },
  });
  // Vite gives one result or an array of them, and flat() makes both the same. A watcher has no
  // "output" and ends in the error below.
  const [output] = [result].flat();
  if (!output || !('output' in output)) throw new Error('The service worker was not built');
  return output.output[0].code;
}

/** Answers in place of a worker that a built app has left behind on this address. */
const retiringWorker = `self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', async () => {
  await self.registration.unregister();
  for (const client of await self.clients.matchAll()) client.navigate(client.url);
});`;

/** Every address shows the app, also one with a broken "%", which servers refuse. */
const mendAddress: Connect.NextHandleFunction = (request, _response, next) => {
  try {
    // Called only for its throw: "/100%" raises a URIError, while "/100%25" passes unchanged.
    decodeURI(request.url ?? '/');
  } catch {
    request.url = '/';
  }
  next();
};

/** Makes the built app one that can be installed, and that starts without a network. */
export function offlineApp(): Plugin {
  return {
    name: 'offline-app',
    configurePreviewServer({ middlewares }) {
      middlewares.use(mendAddress);
    },
    configureServer({ middlewares }) {
      middlewares.use(mendAddress);
      // Browsers refuse a worker script without a JavaScript content type, so it is set by hand.
      middlewares.use(`/${workerPath}`, (_request, response) => {
        response.setHeader('content-type', 'text/javascript');
        response.end(retiringWorker);
      });
    },
    // Without a bundle, as on the dev server, the page gets no manifest link.
    transformIndexHtml: (_html, { bundle }) =>
      bundle && [
        { tag: 'link', attrs: { rel: 'manifest', href: `/${manifestPath}` }, injectTo: 'head' },
      ],
    generateBundle: {
      order: 'post',
      async handler(_options, bundle) {
        // What is only looked at while the app is installed needs no keeping.
        const files = JSON.stringify(offlineFiles(bundle));
        // Emits the picture and gives its final address, which is known only after emitting
        // because the build chooses the file name.
        const pathOf = (file: string) => {
          const picture = this.emitFile({
            type: 'asset',
            name: basename(file),
            source: readFileSync(join(brandFolder, file)),
          });
          return `/${this.getFileName(picture)}`;
        };
        this.emitFile({
          type: 'asset',
          fileName: manifestPath,
          source: JSON.stringify(webManifest(pathOf)),
        });
        // Emitted names are relative, so the leading slash goes: "/offline-files.json" becomes
        // "offline-files.json".
        this.emitFile({ type: 'asset', fileName: filesPath.slice(1), source: files });
        // The name is fixed because browsers look for a newer worker at the address they
        // registered.
        this.emitFile({ type: 'asset', fileName: workerPath, source: await buildWorker() });
      },
    },
  };
}
