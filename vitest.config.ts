/*
 * Sorts the tests into three projects by file name: *.test.ts runs in Node, *.browser.ts and .tsx
 * in headless Chromium through Playwright, and *.walk.ts in Node after a setup of its own. Each
 * extends the root settings, so the plugins, constants and long timeouts at the top hold for all
 * three, and the browser project adds React to them.
 */
import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { textFiles } from './src/l10n/build/text-files-plugin.ts';
import { packageNoticesFile } from './src/me/settings/notices/package-notices-plugin.ts';
import { browserArguments, findBrowser } from './tools/run/browser.ts';

/**
 * Shared by logic and browser; as a globalSetup it runs before the tests, outside the processes
 * that run them.
 */
const makePacks = 'tools/packs/packs-for-tests.ts';

/**
 * Values under define are put into the code as they stand, so a string carries quotes of its own:
 * '"/"' becomes the string "/", while '{}' becomes an empty object. They are fixed here, so the
 * environment variables of a machine don't change them.
 */
export default defineConfig({
  plugins: [textFiles(), packageNoticesFile()],
  define: {
    __CATALOGUE__: 'true',
    __API_HOST__: '"/"',
    __CONTENT_HOST__: '"/standin/content"',
    __SIGN_IN_PAGES__: '{}',
    __MAKER__: '{}',
    __SHARE_HOST__: '"tessavel.test"',
    __STORE_PAGE__: '""',
    __HELPLINE_DIRECTORY__: '"https://helplines.test"',
  },
  test: {
    // For machines that have much else to do.
    testTimeout: 360_000,
    hookTimeout: 360_000,
    expect: { poll: { timeout: 60_000 } },
    browser: { connectTimeout: 240_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'logic',
          environment: 'node',
          include: ['{src,tools,standin}/**/*.test.ts'],
          globalSetup: makePacks,
        },
      },
      {
        extends: true,
        plugins: [react()],
        optimizeDeps: {
          exclude: ['@sqlite.org/sqlite-wasm', '@jsquash/jpeg'],
          // Found only while tests run, a package would reload the page under them.
          include: ['react-dom/client', '@noble/hashes/{legacy,sha2,utils}.js', 'comlink', 'jsqr'],
        },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.{ts,tsx}'],
          globalSetup: makePacks,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({
              launchOptions: { executablePath: findBrowser(), args: [...browserArguments] },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'walk',
          environment: 'node',
          include: ['src/app/walk/*.walk.ts'],
          globalSetup: 'src/app/walk/serve-built-app.ts',
          // Whole browsers share a busy machine; what passes at the second try only is told.
          retry: 1,
        },
      },
    ],
  },
});
