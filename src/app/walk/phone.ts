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
  return context.newPage();
}

/** A phone whose owner lets no site keep anything. */
export async function openPhoneWithoutSiteData(): Promise<Page> {
  const folder = mkdtempSync(join(tmpdir(), 'tessavel-phone-'));
  await mkdir(join(folder, 'Default'));
  const blocked = { profile: { default_content_setting_values: { cookies: 2 } } };
  writeFileSync(join(folder, 'Default/Preferences'), JSON.stringify(blocked));
  const context = await chromium.launchPersistentContext(folder, {
    ...launchOptions(),
    ...phoneOptions(),
  });
  onTestFinished(async () => {
    await context.close();
    rmSync(folder, { recursive: true });
  });
  context.setDefaultTimeout(patienceMs);
  return context.newPage();
}
