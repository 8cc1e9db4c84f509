/*
 * Checks how the built app starts, both when all goes well and when scripts, files, site data, the
 * database or a browser function are wanting. What stands in the way is set up through routes,
 * init scripts or the phone's options before the page loads, since the start itself is what is
 * watched. Where a request is left hanging, goto waits only for the commit, as the load event
 * would not come.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright';
import { expect, inject, onTestFinished, test } from 'vitest';
import { openNewPhone, openPhone, openPhoneWithoutSiteData, runFirst } from './phone.ts';

test('the built app starts', async () => {
  const page = await openPhone();
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  await page.goto('/');
  await page.getByRole('navigation').waitFor();
  expect(errors).toEqual([]);
});

test('the first frame is in the skin of the last time, however slow the network', async () => {
  const page = await openPhone();
  // A handler that does nothing leaves the request open for good, so the frame has to come from
  // the document without its assets.
  await page.route('**/assets/**', () => {});
  await page.addInitScript(() => localStorage.setItem('tessavel_startup_skin', 'paper'));
  await page.goto('/', { waitUntil: 'commit' });
  const ring = page.locator('.startup-ring');
  await ring.waitFor();
  const background = () => getComputedStyle(document.documentElement).backgroundColor;
  expect(await page.evaluate(background)).toBe('rgb(243, 236, 224)');
});

test('without site data people read why the app does not start', async () => {
  const page = await openPhoneWithoutSiteData();
  await page.goto('/');
  await page.getByText('Startup failed').waitFor();
  expect(
    await page.evaluate(() => {
      // Blocked storage throws as soon as it is touched. This confirms that the browser really was
      // in that state, and that the message had its cause.
      try {
        return localStorage.length;
      } catch {
        return 'blocked';
      }
    }),
  ).toBe('blocked');
});

/** As in some private windows, and for a moment in others. */
const refuseFiles = (page: Page) =>
  runFirst(
    page,
    `navigator.storage.getDirectory = () => Promise.reject(new DOMException('', 'SecurityError'));`,
  );

test('a window that keeps no files starts all the same, and says so', async () => {
  const page = await openNewPhone();
  await refuseFiles(page);
  await page.goto('/');
  await page.getByText('This is a private window.').waitFor();
  // This phone has not been introduced to the app, so the introduction stands before the first
  // cast.
  await page.getByTestId('intro-skip').tap();
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  await page.getByTestId('sign-face-front').first().waitFor();
  // What it says covers no control, neither on a card nor on a page.
  await page.getByTestId('full-sign-close').tap();
  // Playwright taps only what nothing else covers, so these taps fail if the notice lies over a
  // control.
  await page.getByTestId('tab-item-1').tap();
  await page.getByTestId('shelf-search-toggle').tap();
  await page.getByText('This is a private window.').waitFor();
});

test('where files refuse for a moment, the app does not open as if all were lost', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  await page.getByTestId('sign-face-front').first().waitFor();
  await page.keyboard.press('Escape');

  const later = await page.context().newPage();
  await page.close();
  // The refusal is bound to this one page. The page opened after it in the same context has its
  // files again.
  await refuseFiles(later);
  await later.goto('/');
  await later.getByText('Startup failed').waitFor();

  const next = await later.context().newPage();
  await later.close();
  await next.goto('/');
  await next.getByTestId('tab-item-1').tap();
  // The sign cast on the first page is still there, so the failed start between has not replaced
  // what was stored.
  await next.getByTestId('slip-today-seal').waitFor();
});

test('a new phone can be used before its database is there, and keeps what it shows', async () => {
  const page = await openPhone();
  let letCome = () => {};
  const coming = new Promise<void>((resolve) => {
    letCome = resolve;
  });
  // Holds the database back until letCome is called, while the rest of the app loads as usual.
  await page.route('**/sqlite3*.wasm', async (route) => {
    await coming;
    await route.continue();
  });
  await page.goto('/');
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  // Half a second gives a card the chance to appear too early; a count taken at once would be zero
  // in any case.
  await page.waitForTimeout(500);
  expect(await page.getByTestId('sign-face-front').count()).toBe(0);
  letCome();
  await page.getByTestId('sign-face-front').first().waitFor();
  // After the reload the slip can only come from what was stored, not from what the page had in
  // memory.
  await page.reload();
  await page.getByTestId('tab-item-1').tap();
  await page.getByTestId('slip-today-seal').waitFor();
});

test('a new phone whose database can not be made says so', async () => {
  const page = await openPhone();
  await page.route('**/sqlite3*.wasm', (route) => route.abort());
  await page.goto('/');
  await page.getByText('Startup failed').waitFor();
});

/** Passes on half of one script as if it were whole, once; the browser then asks if it is still good. */
async function serveThroughBadProxy(script: RegExp): Promise<string> {
  // Shared by all requests to this server: it turns false after the first answer to the script, so
  // later full requests get the whole of it.
  let isHalf = true;
  const server = createServer(async ({ url = '/', headers }, response) => {
    const etag = headers['if-none-match'];
    const answer = await fetch(new URL(url, inject('address')));
    const body = Buffer.from(await answer.arrayBuffer());
    // With this off and no length set, Node sends neither a length nor chunks. The closed
    // connection is then the only sign of the end, and the browser can't tell half a body from a
    // whole one.
    response.useChunkedEncodingByDefault = false;
    response.setHeader('connection', 'close');
    response.setHeader('content-type', answer.headers.get('content-type') ?? '');
    response.setHeader('etag', '"one"');
    // All answers carry the same etag, so a browser that asks whether its copy is still good is
    // told yes, even for the half. Only a request without that question brings the whole script.
    if (etag) response.writeHead(304).end();
    else if (isHalf && script.test(url)) response.end(body.subarray(0, body.length / 2));
    else response.end(body);
    if (script.test(url)) isHalf = false;
  });
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  onTestFinished(() => void server.close());
  return `http://localhost:${(server.address() as AddressInfo).port}`;
}

test.each([/\/main-/, /\/start-up-.*js/])('half of %s is fetched anew', async (script) => {
  // The given base address takes the place of the phone's own, so everything passes through the
  // proxy.
  const page = await openPhone({ baseURL: await serveThroughBadProxy(script) });
  await page.goto('/');
  await page.getByRole('navigation').waitFor();
});

test('a first script that does not come is told of', async () => {
  const page = await openPhone();
  await page.route('**/assets/main-*.js', () => {});
  // The clock must be installed before the page loads, or its timers would run on real time and
  // could not be moved forward.
  await page.clock.install();
  await page.goto('/', { waitUntil: 'commit' });
  await page.locator('.startup-ring').waitFor();
  // Jumps 20 seconds ahead, so that a timer set within that span fires without the wait.
  await page.clock.fastForward(20_000);
  await page.getByText('could not be loaded').waitFor();
});

test('a browser that is too old says so, and starts nothing', async () => {
  const page = await openNewPhone({ locale: 'zh-CN' });
  // One missing function is enough to make this browser count as too old.
  await page.addInitScript('delete Intl.Segmenter;');
  await page.goto('/');
  await page.getByText('浏览器版本过旧').waitFor();
  // Gives anything that might have been started the time to show itself before the body and the
  // databases are looked at.
  await page.waitForLoadState('networkidle');
  // The dot matches no line break, so the message has to be the only text on the page, and in one
  // line.
  expect(await page.locator('body').innerText()).toMatch(/^浏览器版本过旧.+Firefox 125。$/);
  expect(await page.evaluate(async () => (await indexedDB.databases()).length)).toBe(0);
});
