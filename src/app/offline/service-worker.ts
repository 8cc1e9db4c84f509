import { withinMs } from '#base/time-limit.ts';
import type { KeepRequest } from '#platform/offline-worker.ts';
import type { OfflineFiles } from './offline-files.ts';

declare const __OFFLINE_FILES__: OfflineFiles;

/**
 * Answers for the server, so that the app starts without a network. Files are named by their
 * content: those of several builds lie side by side, and a running app keeps finding its own after
 * a newer build has come.
 */
const { page, code, others } = __OFFLINE_FILES__;
const all: ReadonlySet<string> = new Set([...code, ...others]);
const worker = self as unknown as ServiceWorkerGlobalScope;
const filesAtOnce = 12;
const longestReloadMs = 3000;

/**
 * The page of the newest build that is here as a whole. A worker takes over from the one before
 * only when that one rests; the page need not wait for it.
 */
const pagePath = '/';

const openCache = () => caches.open('tessavel-files');
const pathOf = ({ url }: Request): string => new URL(url).pathname;

/** Some servers answer with the page for whatever they don't have. */
const isFile = ({ ok, headers }: Response): boolean =>
  ok && !headers.get('content-type')?.startsWith('text/html');

async function keep(paths: readonly string[]): Promise<void> {
  const cache = await openCache();
  const keepOne = async (path: string) => {
    const response = await fetch(path);
    if (!isFile(response)) throw new Error(`${path} is missing on the server`);
    await cache.put(path, response);
  };
  await Promise.all(paths.map(keepOne));
}

async function missingOf(paths: readonly string[]): Promise<readonly string[]> {
  const kept = new Set((await (await openCache()).keys()).map(pathOf));
  return paths.filter((path) => !kept.has(path));
}

/** Media players ask for a file piece by piece, and some refuse the whole. */
async function pieceOf(response: Response, range: string): Promise<Response> {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? [];
  const file = await response.blob();
  const start = from === '' ? file.size - Number(to) : Number(from);
  const end = from === '' || to === '' ? file.size : Math.min(Number(to) + 1, file.size);
  const headers = new Headers(response.headers);
  headers.set('content-range', `bytes ${start}-${end - 1}/${file.size}`);
  headers.set('content-length', `${end - start}`);
  return new Response(file.slice(start, end), { status: 206, headers });
}

async function answer(request: Request): Promise<Response> {
  const cache = await openCache();
  const path = pathOf(request);
  const kept = await cache.match(path, { ignoreVary: true });
  const range = request.headers.get('range');
  if (kept) return range ? pieceOf(kept, range) : kept;
  const response = await fetch(request);
  if (response.status === 200 && isFile(response)) await cache.put(path, response.clone());
  return response;
}

const ownPage = () =>
  new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });

const newestPage = async (): Promise<Response> =>
  (await (await openCache()).match(pagePath)) ?? ownPage();

/** Settles once a newer build is here as a whole, if the server has one. */
async function fetchNewerBuild(): Promise<void> {
  await worker.registration.update();
  const next = worker.registration.installing;
  if (!next) return;
  await new Promise<void>((resolve) => {
    next.onstatechange = () => resolve();
  });
}

/** Whoever loads the page anew wants to see what is new, and can wait a moment for it. */
async function reloadedPage(): Promise<Response> {
  await withinMs(fetchNewerBuild(), longestReloadMs).catch(() => {});
  return newestPage();
}

/** Clears out what belonged to older builds, once a page of this one is the one that runs. */
async function clearOldFiles(): Promise<void> {
  const cache = await openCache();
  const isOld = (path: string) => path !== pagePath && !all.has(path);
  const old = (await cache.keys()).filter((request) => isOld(pathOf(request)));
  await Promise.all(old.map((request) => cache.delete(request)));
}

async function keepMore({ script }: KeepRequest): Promise<number> {
  const missing = await missingOf(others);
  await keep(missing.slice(0, filesAtOnce));
  const left = Math.max(0, missing.length - filesAtOnce);
  if (left === 0 && page.includes(script)) await clearOldFiles();
  return left;
}

async function install(): Promise<void> {
  await keep(await missingOf(code));
  await (await openCache()).put(pagePath, ownPage());
  await worker.skipWaiting();
}

worker.addEventListener('install', (event) => event.waitUntil(install()));

worker.addEventListener('activate', (event) => event.waitUntil(worker.clients.claim()));

worker.addEventListener('fetch', (event) => {
  const { request } = event;
  if (request.method !== 'GET' || new URL(request.url).origin !== worker.location.origin) return;
  if (pathOf(request).startsWith('/assets/')) event.respondWith(answer(request));
  else if (request.mode === 'navigate')
    event.respondWith(request.cache === 'default' ? newestPage() : reloadedPage());
});

worker.addEventListener('message', (event) => {
  const [port] = event.ports;
  event.waitUntil(
    keepMore(event.data as KeepRequest).then(
      (left) => port?.postMessage(left),
      () => port?.postMessage(undefined),
    ),
  );
});
