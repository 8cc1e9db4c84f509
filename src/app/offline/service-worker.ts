import { withinMs } from '#base/time-limit.ts';
import type { KeepRequest } from '#platform/offline-worker.ts';
import { followNotices } from './notices.ts';
import { filesFor, filesPath, type OfflineFiles } from './offline-files.ts';

/**
 * Answers for the server, so that the app starts without a network. Files are named by their
 * content: those of several builds lie side by side, and a running app keeps finding its own after
 * a newer build has come.
 */
const worker = self as unknown as ServiceWorkerGlobalScope;
const filesAtOnce = 12;
const longestReloadMs = 3000;
/** Pages beside the app: where another service leads back to, and the stand-in backend's. */
const otherPages = /^\/(sign-in-return\.html|standin(\/.*)?)$/;

/** Lies beside the files while they come: what people write needs room more than they do. */
const reservePath = '/reserve';
const reserveBytes = 4_000_000;
/** Lies there until they are all here. */
const unfinishedPath = '/unfinished';

const openCache = () => caches.open('tessavel-files');
const pathOf = ({ url }: Request): string => new URL(url).pathname;

/** Some servers answer with the page for whatever they don't have. */
const isFile = (path: string, { ok, headers }: Response): boolean =>
  ok && (path.endsWith('.html') || !headers.get('content-type')?.startsWith('text/html'));

async function fetchFile(path: string, cache?: RequestCache): Promise<Response> {
  const response = await fetch(path, { cache });
  if (!isFile(path, response)) throw new Error(`${path} is missing on the server`);
  return response;
}

/** Who asks for a file itself holds it, and its room with it, even after it was deleted. */
const isThere = async (cache: Cache, path: string): Promise<boolean> =>
  (await cache.keys(path)).length > 0;

/** Where files found no more room, they come again only once there is clearly more. */
async function reserveRoom(cache: Cache): Promise<void> {
  if (await isThere(cache, reservePath)) return;
  const bytes = (await isThere(cache, unfinishedPath)) ? 2 * reserveBytes : reserveBytes;
  await cache.put(unfinishedPath, new Response());
  await cache.put(reservePath, new Response(new Uint8Array(bytes)));
}

async function keep(paths: readonly string[]): Promise<void> {
  if (paths.length === 0) return;
  const cache = await openCache();
  await reserveRoom(cache);
  const coming = paths.map(async (path) => cache.put(path, await fetchFile(path)));
  // None may come after the reserve has gone.
  const ends = await Promise.allSettled(coming);
  if (ends.some(({ status }) => status === 'rejected')) await cache.delete(reservePath);
  await Promise.all(coming);
}

async function endKeeping(): Promise<void> {
  const cache = await openCache();
  await Promise.all([reservePath, unfinishedPath].map((path) => cache.delete(path)));
}

const keptPaths = async (): Promise<readonly string[]> =>
  (await (await openCache()).keys()).map(pathOf);

async function missingOf(paths: readonly string[]): Promise<readonly string[]> {
  const kept = new Set(await keptPaths());
  return [...new Set(paths)].filter((path) => !kept.has(path));
}

/** The worker looks for newer builds before a page can tell which languages are in use. */
const keptLocales = async (): Promise<readonly string[]> =>
  (await keptPaths()).flatMap((path) => /^\/assets\/texts-(\w+)-/.exec(path)?.[1] ?? []);

/** The newest build that is here as a whole. */
async function keptBuild(): Promise<OfflineFiles | undefined> {
  return (await (await openCache()).match(filesPath))?.json();
}

/** Only once its scripts and the texts in use are here does a build take the place of the one before. */
async function takeNewestBuild(locales: readonly string[] = []): Promise<void> {
  const response = await fetchFile(filesPath, 'no-cache');
  const build: OfflineFiles = await response.clone().json();
  const { code } = filesFor(build, [...locales, ...(await keptLocales())]);
  await keep(await missingOf(code));
  await (await openCache()).put(filesPath, response);
}

/** Media players ask for a file piece by piece, and some refuse the whole. */
async function pieceOf(response: Response, range: string): Promise<Response> {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? [];
  const file = await response.blob();
  const start = from === '' ? Math.max(0, file.size - Number(to)) : Number(from);
  const end = from === '' || to === '' ? file.size : Math.min(Number(to) + 1, file.size);
  const headers = new Headers(response.headers);
  headers.set('content-range', `bytes ${start}-${end - 1}/${file.size}`);
  headers.set('content-length', `${end - start}`);
  return new Response(file.slice(start, end), { status: 206, headers });
}

async function answerFile(request: Request): Promise<Response> {
  const cache = await openCache();
  const path = pathOf(request);
  const kept = await cache.match(path, { ignoreVary: true });
  // Half a file may have come as if it were whole.
  const isWantedAnew = request.cache === 'reload';
  const range = request.headers.get('range');
  if (kept && !isWantedAnew) return range ? pieceOf(kept, range) : kept;
  const response = await fetch(request);
  const isWhole = response.status === 200 && isFile(path, response);
  // One that takes the place of another needs no more room; without any, the other goes all the same.
  if (isWhole && (kept || !(await isThere(cache, unfinishedPath))))
    await cache.put(path, response.clone()).catch(() => cache.delete(path));
  return response;
}

/** Every other address shows the app. Who loads it anew wants to see what is new, and waits a moment. */
async function answerPage(request: Request): Promise<Response> {
  const isReload = request.cache !== 'default';
  if (isReload) await withinMs(takeNewestBuild(), longestReloadMs).catch(() => {});
  const build = await keptBuild();
  if (!build) return fetch(request);
  return new Response(build.page, { headers: { 'content-type': 'text/html; charset=utf-8' } });
}

/** Clears out what belonged to older builds. */
async function clearOldFiles(build: OfflineFiles): Promise<void> {
  const cache = await openCache();
  const { code, others } = filesFor(build, Object.keys(build.readers));
  const current = new Set([filesPath, ...code, ...others]);
  const old = (await cache.keys()).filter((request) => !current.has(pathOf(request)));
  await Promise.all(old.map((request) => cache.delete(request)));
}

async function keepMore({ script, locales, isFirst }: KeepRequest): Promise<number> {
  if (isFirst) await takeNewestBuild(locales);
  const build = await keptBuild();
  if (!build) return 0;
  const { code, others } = filesFor(build, locales);
  // A language may have been chosen since the first request.
  const missing = await missingOf([...code, ...others]);
  await keep(missing.slice(0, filesAtOnce));
  const left = Math.max(0, missing.length - filesAtOnce);
  if (left === 0) await endKeeping();
  // The page that asks is the only one that runs: after it nobody needs the older builds.
  if (left === 0 && build.page.includes(script)) await clearOldFiles(build);
  return left;
}

worker.addEventListener('install', (event) => {
  event.waitUntil(takeNewestBuild().then(() => worker.skipWaiting()));
});

worker.addEventListener('activate', (event) => event.waitUntil(worker.clients.claim()));

worker.addEventListener('fetch', (event) => {
  const { request } = event;
  if (request.method !== 'GET' || new URL(request.url).origin !== worker.location.origin) return;
  if (pathOf(request).startsWith('/assets/')) event.respondWith(answerFile(request));
  else if (request.mode === 'navigate' && !otherPages.test(pathOf(request)))
    event.respondWith(answerPage(request));
});

worker.addEventListener('message', (event) => {
  const answer = (left?: number) => event.ports[0]?.postMessage(left);
  event.waitUntil(keepMore(event.data as KeepRequest).then(answer, () => answer()));
});

followNotices(worker);
