import { type BrowserContextOptions, chromium, type Page } from 'playwright';
import { inject, onTestFinished } from 'vitest';
import { browserArguments, findBrowser } from '../../../tools/run/browser.ts';

/** A fresh phone on which the built app is opened by a path. */
export async function openPhone(options: BrowserContextOptions = {}): Promise<Page> {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: [...browserArguments],
  });
  onTestFinished(() => browser.close());
  const context = await browser.newContext({
    baseURL: inject('address'),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    ...options,
  });
  return context.newPage();
}
