import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright';
import { inject, onTestFinished } from 'vitest';
import { browserArguments, findBrowser } from '../../../tools/run/browser.ts';
import { introducedScript } from '../../../tools/run/introduced.ts';

/** For machines that have much else to do. */
const patienceMs = 150_000;

const launchOptions = () => ({ executablePath: findBrowser(), args: [...browserArguments] });

const phoneOptions = (): BrowserContextOptions => ({
  baseURL: inject('address'),
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  locale: 'en-US',
  // It would fetch the whole app each time.
  serviceWorkers: 'block',
});

/** A machine that nobody can look at shows what stood on the phone when a walk failed. */
function tellOfFailure(page: Page): void {
  const said: string[] = [];
  page.on('console', (line) => {
    if (['error', 'warning'].includes(line.type())) said.push(line.text());
  });
  page.on('pageerror', (error) => said.push(String(error.stack)));
  page.on('requestfailed', (asked) => said.push(`${asked.url()}: ${asked.failure()?.errorText}`));
  onTestFinished(async ({ task }) => {
    if (task.result?.state !== 'fail') return;
    const shown = await page.ariaSnapshot({ timeout: 10_000 }).catch(String);
    console.log([task.name, page.url(), ...said.slice(-40), shown].join('\n'));
  });
}

/** A phone whose owner knows the app, though nothing else is kept yet. */
export async function openPhone(options: BrowserContextOptions = {}): Promise<Page> {
  const page = await openNewPhone(options);
  await page.context().addInitScript(introducedScript);
  return page;
}

/** A phone of somebody who has never seen the app. */
export async function openNewPhone(options: BrowserContextOptions = {}): Promise<Page> {
  const browser = await chromium.launch(launchOptions());
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ ...phoneOptions(), ...options });
  context.setDefaultTimeout(patienceMs);
  const page = await context.newPage();
  tellOfFailure(page);
  return page;
}

/** Runs a script before the page and each of its workers begin. */
export async function runFirst(page: Page, script: string): Promise<void> {
  await page.addInitScript(script);
  await page.route(/worker[^/]*\.js/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: script + (await response.text()) });
  });
}

/** A phone whose files can be read in the folder that comes back with it. */
export async function openPhoneWithFiles(preferences: object = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'tessavel-phone-'));
  await mkdir(join(folder, 'Default'));
  writeFileSync(join(folder, 'Default/Preferences'), JSON.stringify(preferences));
  const context = await chromium.launchPersistentContext(folder, {
    ...launchOptions(),
    ...phoneOptions(),
  });
  onTestFinished(async () => {
    await context.close();
    rmSync(folder, { recursive: true });
  });
  context.setDefaultTimeout(patienceMs);
  return { page: await context.newPage(), folder };
}

/** A phone whose owner lets no site keep anything. */
export async function openPhoneWithoutSiteData(): Promise<Page> {
  const blocked = { profile: { default_content_setting_values: { cookies: 2 } } };
  return (await openPhoneWithFiles(blocked)).page;
}
