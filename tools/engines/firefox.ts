/*
 * Drives Firefox through Puppeteer as one of the engines. `start` launches it on the given home
 * folder, puts the scripts in place and begins to listen before anything is opened, then hands
 * back a window whose methods all work on one page. Errors gather in a single array that the
 * caller also holds and may empty.
 */
import puppeteer from 'puppeteer-core';
import { ensurePrograms, findProgram } from '../run/browser.ts';
import { introducedScript } from '../run/introduced.ts';
import { type Engine, patienceMs, usualWindow, watchScript } from './engine.ts';

/**
 * The setting FIREFOX comes before any installed program.
 */
const findFirefox = (): string | undefined =>
  process.env.FIREFOX ??
  findProgram(['firefox', 'firefox-esr'], ['/Applications/Firefox.app/Contents/MacOS/firefox']);

/** Under control it says first that nothing was chosen, and then what was. */
const hideFalseCancel = "addEventListener('cancel', (event) => event.stopPropagation(), true);";

export const firefox: Engine = {
  name: 'firefox',

  ensure: () =>
    ensurePrograms({
      name: 'Firefox',
      packages: ['firefox-esr'],
      isThere: () => findFirefox() !== undefined,
      otherwise: 'Install it, or name its program in the setting FIREFOX.',
    }),

  async start(address, options) {
    const { width, height, language, isPrivate, home, photo } = { ...usualWindow, ...options };
    const browser = await puppeteer.launch({
      browser: 'firefox',
      executablePath: findFirefox()!,
      userDataDir: home,
      timeout: patienceMs,
      extraPrefsFirefox: {
        'browser.privatebrowsing.autostart': isPrivate,
        'dom.w3c_touch_events.enabled': 1,
        'intl.accept_languages': language,
        'ui.useOverlayScrollbars': 1,
      },
    });
    const page = await browser.newPage();
    await page.setViewport({ width, height });
    // These run in each new document before the page's own scripts, so they must be set before the
    // first `open`. A private window goes without `introducedScript`.
    await page.evaluateOnNewDocument(
      watchScript + hideFalseCancel + (isPrivate ? '' : introducedScript),
    );
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(String(error)));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
    });
    const answerChoosers = async (): Promise<void> => {
      // One wait serves one file chooser, so the function calls itself for the next. With timeout
      // 0 it waits as long as the window lives.
      const chooser = await page.waitForFileChooser({ timeout: 0 });
      await chooser.accept([photo]);
      return answerChoosers();
    };
    // Not awaited, as it has no end of its own; a wait that breaks off, as on closing, is ignored.
    answerChoosers().catch(() => {});

    return {
      errors,
      async open(path) {
        // Only errors that arrive during this load are filtered. With 2 before and 3 new ones, one
        // of them "Failed to load", 4 remain. The array is changed in place because the caller
        // holds the same one.
        const before = errors.length;
        await page.goto(address + path, { waitUntil: 'domcontentloaded', timeout: patienceMs });
        // The page that was left complains about what it was still loading.
        errors.push(...errors.splice(before).filter((error) => !error.includes('Failed to load')));
      },
      // The wrapper lets the body use `await` and `return`.
      run: <T>(body: string) => page.evaluate(`(async () => {${body}})()`) as Promise<T>,
      press: ({ x, y }) => page.mouse.click(x, y),
      type: (text) => page.keyboard.type(text, { delay: 40 }),
      picture: async (file) => void (await page.screenshot({ path: file as `${string}.png` })),
      close: () => browser.close(),
    };
  },
};
