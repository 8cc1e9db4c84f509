/*
 * Tries the app without a network, with too little room, and with a server whose build changes
 * under an open page. Each test serves its own copy of the build, so files can be deleted or
 * renamed without touching the others. What the phone has kept is read straight from the browser's
 * cache, where the two entries /reserve and /unfinished tell how far the storing has come. Storing
 * goes on in the background, so most checks poll, some with more patience than usual.
 */
import {
  cpSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { preview } from 'vite';
import { expect, onTestFinished, test } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { buildFolder } from '../../../tools/run/serve.ts';
import { filesFor, filesPath } from '../offline/offline-files.ts';
import { openPhone } from './phone.ts';

/** A server of its own, on which a newer build can be put. */
async function serveCopy() {
  const folder = mkdtempSync(join(tmpdir(), 'tessavel-build-'));
  // Registered as soon as the folder exists, so it is removed even if copying or serving fails.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  cpSync(buildFolder('trial'), folder, { recursive: true });
  // Port 0 lets the system pick a free one, so several copies can be served side by side. The
  // address is known only once the server runs and is read from it.
  const server = await preview({
    logLevel: 'error',
    build: { outDir: folder },
    preview: { port: 0 },
  });
  onTestFinished(() => server.close());
  return { folder, address: server.resolvedUrls?.local[0] };
}

/** A script that the app has not asked for so far. */
async function lateScript(page: Page, folder: string): Promise<string> {
  const loaded = await page.evaluate(() =>
    performance.getEntriesByType('resource').map(({ name }) => new URL(name).pathname),
  );
  // Takes only names with a single dot, the one before "js". A name like "a.b.js" is passed over.
  const scripts = readdirSync(join(folder, 'assets')).filter((name) => /^[^.]+\.js$/.test(name));
  const late = scripts.map((name) => `/assets/${name}`).find((path) => !loaded.includes(path));
  if (!late) throw new Error('Every script has been loaded');
  return late;
}

test('the app starts offline, and takes a new build at the next start', async () => {
  const { folder, address } = await serveCopy();
  const page = await openPhone({ baseURL: address, serviceWorkers: 'allow' });
  const app = page.getByTestId('shell-dock');
  await page.goto('/');
  await app.waitFor();
  // Storing needs an active worker, so this has to come before the network is cut. The result is
  // dropped because a registration can't be handed over to the test.
  await page.evaluate(async () => void (await navigator.serviceWorker.ready));

  await page.context().setOffline(true);
  // A full load of an address that hasn't been opened before, so the page has to come from the
  // device.
  await page.goto('/study?ring=terms');
  await app.waitFor();
  expect(await page.locator('[aria-current=page]').innerText()).toBe('Library');
  await page.context().setOffline(false);

  const late = await lateScript(page, folder);
  rmSync(join(folder, late));
  const files = join(folder, filesPath);
  // The list of files also holds the page itself. The new build lacks one script and has a mark in
  // its head by which it can be told from the old one.
  const next = readFileSync(files, 'utf8')
    .replace(`"${late}",`, '')
    .replace('<head>', '<head><!--next-->');
  writeFileSync(files, next);
  // The server has lost this script, so the import works only if the phone has kept it. If it
  // fails, the evaluation rejects and the test ends here.
  await page.evaluate(`import('${late}')`);

  const reload = async () => {
    await page.reload();
    return page.evaluate(() => document.head.innerHTML.includes('<!--next-->'));
  };
  // The old page may be shown again while the new build is being fetched, so the page is reloaded
  // until the mark appears.
  await expect.poll(reload).toBe(true);
  await app.waitFor();
});

test('half a script that was kept comes anew, also while others are still missing', async () => {
  const { address } = await serveCopy();
  const page = await openPhone({ baseURL: address, serviceWorkers: 'allow' });
  await page.goto('/');
  const hasReserve = () =>
    page.evaluate(async () => (await caches.match('/reserve')) !== undefined);
  // The reserve has to be seen before its absence counts, as it is also missing before storing has
  // begun. Once it is gone again, the files are complete.
  await expect.poll(hasReserve, patience).toBe(true);
  await expect.poll(hasReserve, patience).toBe(false);
  await page.evaluate(async () => {
    const cache = await caches.open('tessavel-files');
    const loaded = performance.getEntriesByType('resource').map(({ name }) => name);
    const script = loaded.find((name) => /\/main-[^/]+\.js$/.test(name))!;
    const whole = await (await fetch(script)).text();
    const headers = { 'content-type': 'text/javascript' };
    // Keeps half of the main script under its own address and with the right type, so only its
    // content gives it away. Run as it is, it would not start the app.
    await cache.put(script, new Response(whole.slice(0, whole.length / 2), { headers }));
    // This entry says that files are still missing, the state in which the broken script has to be
    // replaced all the same.
    await cache.put('/unfinished', new Response());
  });
  await page.reload();
  await page.getByTestId('shell-dock').waitFor();
});

test('where room runs out, the app’s own files leave some for cards', async () => {
  const { address } = await serveCopy();
  const page = await openPhone({ baseURL: address, serviceWorkers: 'allow' });
  const session = await page.context().newCDPSession(page);
  const origin = new URL(address!).origin;
  // Has to be set before the page is opened, as storing begins with the first visit.
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 20_000_000 });
  await page.goto('/');
  const beside = () =>
    page.evaluate(async () => {
      const files = await (await caches.open('tessavel-files')).keys();
      const paths = files.map(({ url }) => new URL(url).pathname);
      // Leaves only the two entries that tell the state; the files themselves don't matter here.
      return paths.filter((path) => ['/reserve', '/unfinished'].includes(path));
    });
  await expect.poll(beside, patience).toContain('/reserve');
  // The reserve has been given up while files are still missing. The room it held is what the card
  // cast next can use.
  await expect.poll(beside, patience).toEqual(['/unfinished']);
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  await page.getByTestId('sign-face-front').first().waitFor();
  await page.reload();
  await page.getByTestId('tab-item-1').tap();
  await page.getByTestId('slip-today-seal').waitFor();
});

/**
 * Goes by test ids and not by words, so it works in whatever language the app is shown.
 */
async function openLanguages(page: Page): Promise<void> {
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('profile-language').tap();
}

/** Files that German readers need, and that are not on the device. */
async function missingGerman(page: Page, folder: string): Promise<readonly string[]> {
  // Works out the list from the served build with the app's own function, so it needs no change
  // here when files are added.
  const { code } = filesFor(JSON.parse(readFileSync(join(folder, filesPath), 'utf8')), ['de']);
  const kept = await page.evaluate(async () => {
    const cache = await caches.open('tessavel-files');
    return (await cache.keys()).map(({ url }) => new URL(url).pathname);
  });
  return code.filter((path) => !kept.includes(path));
}

test('a language chosen online is there offline, and another says that it is not here yet', async () => {
  const { folder, address } = await serveCopy();
  const page = await openPhone({ baseURL: address, serviceWorkers: 'allow' });
  await page.goto('/');
  await openLanguages(page);
  await page.getByTestId('language-de').tap();
  await page.getByRole('heading', { name: 'Sprache' }).waitFor();
  // The network may only be cut once nothing is missing, or the German pages could fail offline by
  // chance.
  await expect.poll(() => missingGerman(page, folder), patience).toEqual([]);

  await page.context().setOffline(true);
  await page.goto('/');
  await openLanguages(page);
  await page.getByTestId('language-ko').tap();
  await page.getByText('한국어 ist noch nicht auf diesem Gerät.').waitFor();
  // The refused choice changes nothing: the page goes on in German.
  await page.getByRole('heading', { name: 'Sprache' }).waitFor();
  // This chapter hasn't been opened before, so its text was stored along with the app.
  await page.goto('/classic/zhouyi.hex.26');
  await page.getByText('有厲，利已').waitFor();
  await page.goto('/');
  await openLanguages(page);

  await page.context().setOffline(false);
  await page.getByTestId('language-ko').tap();
  await page.getByRole('heading', { name: '언어' }).waitFor();
});

/** Gives every script and text file another name, as if each had changed. */
function putNewVersion(folder: string): void {
  // Puts ".next" after the eight characters at the end of a name: "main-AbCd1234.js" becomes
  // "main-AbCd1234.next.js". The same rule serves for names and for contents, so references still
  // lead to their files. A name without such an ending, like index.html, stays as it is.
  const renamed = (text: string) => text.replace(/(-[\w-]{8})\.(js|json)\b/g, '$1.next.$2');
  const files = readdirSync(join(folder, 'assets')).map((name) => join('assets', name));
  const named = [...files, filesPath, 'index.html'];
  for (const file of named.filter((name) => /\.(js|json|html)$/.test(name))) {
    const path = join(folder, file);
    // Writes the new content first and then moves the file, so nothing is left under the old name.
    writeFileSync(path, renamed(readFileSync(path, 'utf8')));
    renameSync(path, join(folder, renamed(file)));
  }
}

test('a language whose texts went with an older version comes with the newer one', async () => {
  const { folder, address } = await serveCopy();
  const page = await openPhone({ baseURL: address, serviceWorkers: 'allow' });
  await page.goto('/');
  await page.evaluate(async () => void (await navigator.serviceWorker.ready));
  await openLanguages(page);
  // The open page still knows only the old names, and the server no longer has them. The language
  // has to come through the newer version.
  putNewVersion(folder);
  await page.getByTestId('language-ko').tap();
  await page.getByRole('heading', { name: '나' }).waitFor();
});

test('a page whose files went with an older version opens at the second try', async () => {
  const { folder, address } = await serveCopy();
  const page = await openPhone({ baseURL: address });
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  // The tab has to be complete before the files change, so that only the settings are left to be
  // fetched.
  await page.getByTestId('me-settings').waitFor();
  putNewVersion(folder);
  await page.getByTestId('me-settings').tap();
  // The first try asks for a name that is gone and ends at this button. The second has to find the
  // renamed files.
  await page.getByRole('button', { name: 'Try again' }).tap();
  await page.getByTestId('settings-skin').waitFor();
});
