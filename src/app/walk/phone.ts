import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright';
import { inject, onTestFinished } from 'vitest';
import { browserArguments, findBrowser } from '../../../tools/run/browser.ts';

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

/** A fresh phone on which the built app is opened by a path. */
export async function openPhone(options: BrowserContextOptions = {}): Promise<Page> {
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
