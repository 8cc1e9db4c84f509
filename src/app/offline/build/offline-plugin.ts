import { readFileSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { build, type Connect, type Plugin, type Rolldown } from 'vite';
import type { OfflineFiles } from '../offline-files.ts';
import { webManifest } from './web-manifest.ts';

const workerPath = 'service-worker.js';
const manifestPath = 'manifest.webmanifest';
const source = join(import.meta.dirname, '../service-worker.ts');
const brandFolder = join(import.meta.dirname, '../../../../assets/brand');

/** Without code and texts the app would not open; the rest follows in this order. */
const codeTypes = ['.js', '.css', '.wasm', '.json'];
const otherTypes = ['.tsv', '.gz', '.svg', '.png', '.jpg', '.woff2', '.wav'];
/** Old browsers' letters, and what only developers read. */
const unkeptTypes = ['.woff', '.map', '.html', '.webmanifest'];

function offlineFiles(bundle: Rolldown.OutputBundle): OfflineFiles {
  const page = bundle['index.html'];
  if (page?.type !== 'asset') throw new Error('The build has no index.html');
  const names = Object.keys(bundle);
  const unknown = names.find(
    (name) => ![...codeTypes, ...otherTypes, ...unkeptTypes].includes(extname(name)),
  );
  if (unknown) throw new Error(`Is ${unknown} needed offline? Say so in offline-plugin.ts.`);
  const ofTypes = (types: readonly string[]) =>
    types
      .flatMap((type) => names.filter((name) => extname(name) === type))
      .map((name) => `/${name}`);
  return { page: String(page.source), code: ofTypes(codeTypes), others: ofTypes(otherTypes) };
}

/** The worker is built for itself: nothing of it may stand in a file shared with the app. */
async function buildWorker(files: OfflineFiles): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    define: { __OFFLINE_FILES__: JSON.stringify(files) },
    build: {
      write: false,
      rolldownOptions: { input: source, output: { format: 'iife' } },
    },
  });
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
      middlewares.use(`/${workerPath}`, (_request, response) => {
        response.setHeader('content-type', 'text/javascript');
        response.end(retiringWorker);
      });
    },
    transformIndexHtml: (_html, { bundle }) =>
      bundle && [
        { tag: 'link', attrs: { rel: 'manifest', href: `/${manifestPath}` }, injectTo: 'head' },
      ],
    generateBundle: {
      order: 'post',
      async handler(_options, bundle) {
        const iconPath = (file: string) => {
          const icon = this.emitFile({
            type: 'asset',
            name: basename(file),
            source: readFileSync(join(brandFolder, file)),
          });
          return `/${this.getFileName(icon)}`;
        };
        this.emitFile({
          type: 'asset',
          fileName: manifestPath,
          source: JSON.stringify(webManifest(iconPath)),
        });
        const files = offlineFiles(bundle);
        this.emitFile({ type: 'asset', fileName: workerPath, source: await buildWorker(files) });
      },
    },
  };
}
