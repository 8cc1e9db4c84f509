import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { textFiles } from './src/l10n/build/text-files-plugin.ts';

const chromium = process.env.CHROMIUM ?? '/usr/bin/chromium';

export default defineConfig({
  plugins: [textFiles()],
  define: { __CATALOGUE__: 'true' },
  test: {
    projects: [
      {
        extends: true,
        test: { name: 'logic', environment: 'node', include: ['{src,tools,standin}/**/*.test.ts'] },
      },
      {
        extends: true,
        plugins: [react()],
        optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm', '@jsquash/jpeg'] },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.{ts,tsx}'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 390, height: 844 },
            provider: playwright({
              launchOptions: { executablePath: chromium, args: ['--no-sandbox'] },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
