import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { HtmlTagDescriptor, Plugin, Rollup } from 'vite';
import { common } from '../../../l10n/messages/common.ts';
import { shell } from '../../../l10n/messages/shell.ts';
import { databasesFolder } from '../../../platform/database.ts';
import { cssColor } from '../../../ui/color/color.ts';
import { isLightSkin } from '../../../ui/skin/skin-tones.ts';
import { type SkinType, skinNamed, skinTypes } from '../../../ui/skin/skins.ts';
import { startupInks } from '../startup-inks.ts';
import { earlyFiles } from './early-files.ts';

type KnownOnlyNow = Readonly<Record<string, unknown>>;

/** The source of a script, with what is only known now in place of its marks. */
function filledScript(file: string, known: KnownOnlyNow): string {
  const source = readFileSync(join(import.meta.dirname, file), 'utf8');
  const fill = (text: string, [mark, value]: [string, unknown]) =>
    text.replace(mark, JSON.stringify(value));
  return Object.entries(known).reduce(fill, source);
}

/** A script that runs at once. */
const headScript = (file: string, known: KnownOnlyNow): HtmlTagDescriptor => ({
  tag: 'script',
  children: `{\n${filledScript(file, known)}}`,
  injectTo: 'head',
});

/** Stands before all scripts, and behind the styles, which it needs. */
function refusingOldBrowsers(html: string): string {
  const script = filledScript('refuse-old-browsers.js', { __TOO_OLD_TEXTS__: shell.browserTooOld });
  return html.replace('</style>', (end) => `${end}\n<script>\n${script}</script>`);
}

const lostFileTexts = (language: 'en' | 'zh') => ({
  message: shell.startupFileLost[language],
  action: common.tryAgainButton[language],
});

/** What the boot screen needs of a skin. */
function startupColors(kind: SkinType): Readonly<Record<string, string>> {
  const skin = skinNamed(kind);
  return {
    '--paper': cssColor(skin.paper),
    ...startupInks(skin),
    'color-scheme': isLightSkin(skin) ? 'light' : 'dark',
  };
}

function earlyWorker(bundle: Rollup.OutputBundle): HtmlTagDescriptor[] {
  const fileName = Object.keys(bundle).find((name) => /records\.worker.*\.js$/.test(name));
  if (fileName === undefined) return [];
  return [
    headScript('start-records-worker.js', {
      __RECORDS_WORKER__: `/${fileName}`,
      __DATABASES__: databasesFolder.slice(1),
    }),
  ];
}

interface StartupPageOptions {
  /** Where people are asked before anything is kept, nothing starts before their answer. */
  readonly asksFirst: boolean;
}

/** Lets the page itself begin in the skin that the user has chosen. */
export function startupPage({ asksFirst }: StartupPageOptions): Plugin {
  return {
    name: 'startup-page',
    transformIndexHtml(html, { bundle }) {
      const colors = Object.fromEntries(skinTypes.map((kind) => [kind, startupColors(kind)]));
      const texts = { en: lostFileTexts('en'), zh: lostFileTexts('zh') };
      const tags: HtmlTagDescriptor[] = [
        {
          tag: 'meta',
          attrs: { name: 'description', content: shell.appDescription.en },
          injectTo: 'head',
        },
        headScript('read-startup-skin.js', { __STARTUP_COLORS__: colors }),
        ...(asksFirst || !bundle ? [] : earlyWorker(bundle)),
        headScript('hear-lost-files.js', { __LOST_FILE_TEXTS__: texts }),
        headScript('fetch-early-files.js', {
          __EARLY_FILES__: bundle ? earlyFiles(bundle) : [[], []],
        }),
      ];
      return { html: refusingOldBrowsers(html), tags };
    },
  };
}
