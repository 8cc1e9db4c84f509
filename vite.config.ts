import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';
import { offlineApp } from './src/app/offline/build/offline-plugin.ts';
import { compileEarly, earlyChunks } from './src/app/startup/build/early-chunks.ts';
import { startupPage } from './src/app/startup/build/startup-page-plugin.ts';
import { textFiles } from './src/l10n/build/text-files-plugin.ts';
import { packageNoticesFile } from './src/me/settings/notices/package-notices-plugin.ts';
import { flacSamples } from './src/ui/sound/build/flac-samples-plugin.ts';
import { neededFontsOnly } from './src/ui/text/build/needed-fonts.ts';
import { standIn } from './standin/plugin.ts';
import { contentPacksFollow } from './tools/packs/packs-plugin.ts';

// Servers on different ports run side by side, each with a cache of its own.
const port = process.argv[process.argv.indexOf('--port') + 1];
const cacheDir = process.argv.includes('--port') ? `node_modules/.vite/${port}` : undefined;

/** Where the code on shared pictures leads. Its place on them has room for so many letters. */
function shareHost(): string {
  const host = process.env.SHARE_HOST ?? 'tessavel.test';
  if (host.length >= 5 && host.length <= 14) return host;
  throw new Error(`SHARE_HOST must have 5 to 14 characters, and "${host}" has ${host.length}.`);
}

/** After so many months the maker deletes reports and messages. */
function keptMonths(): number | undefined {
  const given = process.env.REPORTS_KEPT_MONTHS;
  if (!given) return undefined;
  if (/^[1-9]\d*$/.test(given)) return Number(given);
  throw new Error(`REPORTS_KEPT_MONTHS must be a number of months, and "${given}" is none.`);
}

/** Facts for the legal pages. A sentence without its fact is left out, and so is a link. */
const maker = {
  name: process.env.MAKER_NAME || undefined,
  contact: process.env.MAKER_CONTACT || undefined,
  country: process.env.MAKER_COUNTRY || undefined,
  site: process.env.MAKER_SITE || undefined,
  chinaSite: process.env.CHINA_SITE || undefined,
  chinaFiling: process.env.CHINA_FILING || undefined,
  answerProviders: process.env.ANSWER_PROVIDERS || undefined,
  keptMonths: keptMonths(),
};

const zone = process.env.SERVICE_ZONE === 'cn' ? 'cn' : 'global';

/** Where the stand-ins are, for an app that runs beside them. */
const standIns = {
  CONTENT_HOST: '/standin/content',
  GOOGLE_CLIENT_ID: 'standin',
  GOOGLE_PAGE: '/standin/google',
  GOOGLE_TOKENS: '/standin/google/token',
  WECHAT_PAGE: '/standin/wechat',
} as const;

/** The app that people get does without a service that no setting names. */
const serviceIn = (mode: string, name: keyof typeof standIns): string =>
  process.env[name] ?? (mode === 'production' ? '' : standIns[name]);

const contentHostIn = (mode: string): string =>
  zone === 'cn' ? '' : serviceIn(mode, 'CONTENT_HOST');

function signInPagesIn(mode: string) {
  const [googleClientId, googlePage, googleTokens] = (
    ['GOOGLE_CLIENT_ID', 'GOOGLE_PAGE', 'GOOGLE_TOKENS'] as const
  ).map((name) => serviceIn(mode, name));
  if (googleClientId && !(googlePage && googleTokens))
    throw new Error('GOOGLE_CLIENT_ID needs GOOGLE_PAGE and GOOGLE_TOKENS.');
  return { googleClientId, googlePage, googleTokens, wechatPage: serviceIn(mode, 'WECHAT_PAGE') };
}

/** The old texts come with the app only where no content host has them. */
const classicsFor = (mode: string): Plugin => ({
  name: 'classics-for-host',
  generateBundle(_options, bundle) {
    for (const name of Object.keys(bundle))
      if (contentHostIn(mode) && name.includes('cn-baseline')) delete bundle[name];
  },
});

const rolldownOptions = { checks: { pluginTimings: false } };

export default defineConfig(({ mode }) => ({
  cacheDir,
  plugins: [
    react(),
    textFiles(),
    contentPacksFollow(),
    startupPage({ asksFirst: zone === 'cn' }),
    packageNoticesFile(),
    flacSamples(),
    classicsFor(mode),
    compileEarly(),
    offlineApp(),
    standIn(),
  ],
  define: {
    __CATALOGUE__: JSON.stringify(mode === 'development'),
    __API_HOST__: JSON.stringify(process.env.API_HOST || '/'),
    __CONTENT_HOST__: JSON.stringify(contentHostIn(mode)),
    __SERVICE_ZONE__: JSON.stringify(zone),
    __SIGN_IN_PAGES__: JSON.stringify(signInPagesIn(mode)),
    __MAKER__: JSON.stringify(maker),
    __SHARE_HOST__: JSON.stringify(shareHost()),
    __STORE_PAGE__: JSON.stringify(process.env.STORE_PAGE ?? ''),
    __HELPLINE_DIRECTORY__: JSON.stringify(
      process.env.HELPLINE_DIRECTORY || 'https://findahelpline.com',
    ),
  },
  css: { postcss: { plugins: [neededFontsOnly] } },
  build: {
    target: 'es2022',
    // Chrome 111 reads them, too. What stands in for :dir() below 120 goes by language, and so turns
    // names around that are written the other way.
    cssTarget: ['chrome120', 'firefox125', 'safari16.4'],
    sourcemap: mode === 'development',
    assetsInlineLimit: 0,
    // What every start needs comes in one file on purpose.
    chunkSizeWarningLimit: 600,
    rolldownOptions: {
      ...rolldownOptions,
      output: { codeSplitting: { groups: [earlyChunks()] } },
    },
  },
  worker: { format: 'es' as const, rolldownOptions },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm', '@jsquash/jpeg'] },
}));
