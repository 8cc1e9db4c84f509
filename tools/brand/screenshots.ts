/**
 * Takes the pictures of the app that phones and computers show before they install it. Run it when
 * the first screens have changed: `npx tsx tools/brand/screenshots.ts`
 */
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright';
import { browserArguments, ensureBrowser } from '../run/browser.ts';
import { introducedScript } from '../run/introduced.ts';
import { buildApp, serveApp } from '../run/serve.ts';

const folder = join(import.meta.dirname, '../../assets/brand');
/**
 * Together with the time zone set below, the app's clock starts at 20:30 on 5 April in every run.
 */
const moment = new Date('2026-04-05T20:30:00+08:00');
/**
 * At a scale of 2 the phone's pictures are 780 by 1688 pixels.
 */
const phone = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, isMobile: true };
const computer = { viewport: { width: 1280, height: 800 } };

await buildApp('trial');
const app = await serveApp('trial');
const browser = await chromium.launch({
  executablePath: ensureBrowser(),
  args: [...browserArguments],
});

/** Letters, coins and cards have come to rest. */
const restMs = 5000;

/**
 * Each call opens a context of its own, so the phone and the computer share no stored state. The
 * given options come last and win over the common ones.
 */
async function opened(options: BrowserContextOptions): Promise<Page> {
  const context = await browser.newContext({
    baseURL: app.address,
    locale: 'en-US',
    timezoneId: 'Asia/Shanghai',
    hasTouch: true,
    ...options,
  });
  // The script and the clock must be in place before the page is opened, since the app may read
  // both as it starts.
  await context.addInitScript(introducedScript);
  const page = await context.newPage();
  await page.clock.install({ time: moment });
  await page.goto('/');
  await page.getByTestId('home-action').waitFor();
  await page.waitForTimeout(restMs);
  return page;
}

async function keep(page: Page, name: string): Promise<void> {
  await page.waitForTimeout(restMs);
  await page.screenshot({ path: join(folder, `screen-${name}.jpg`), type: 'jpeg', quality: 82 });
}

/**
 * The three phone pictures come from one page, so their order matters: the full sign is closed
 * with Escape before the tab is tapped.
 */
const small = await opened(phone);
await keep(small, 'home');
await small.getByTestId('home-plate').press('Enter');
await small.getByTestId('full-sign-close').waitFor();
await keep(small, 'card');
await small.keyboard.press('Escape');
await small.getByTestId('tab-item-2').tap();
await keep(small, 'library');

await keep(await opened(computer), 'wide');

await browser.close();
await app.close();
// Ends the run even if something still keeps the process busy.
process.exit();
