import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { HtmlTagDescriptor, Plugin, Rollup } from 'vite';
import { common } from '../../../l10n/messages/common.ts';
import { shell } from '../../../l10n/messages/shell.ts';
import { colorLuminance, cssColor } from '../../../ui/color/color.ts';
import { type SkinType, skinNamed, skinTypes } from '../../../ui/skin/skins.ts';
import { earlyChunkNames } from './early-chunks.ts';

/** A script that runs at once, with something that is only known now. */
function headScript(file: string, placeholder: string, known: unknown): HtmlTagDescriptor {
  const source = readFileSync(join(import.meta.dirname, file), 'utf8');
  const children = `{\n${source.replace(placeholder, JSON.stringify(known))}}`;
  return { tag: 'script', children, injectTo: 'head' };
}

const lostFileTexts = (language: 'en' | 'zh') => ({
  message: shell.startupFileLost[language],
  action: common.tryAgainButton[language],
});

/** What the boot screen needs of a skin. Dark ones have it in white. */
function startupColors(kind: SkinType): Readonly<Record<string, string>> {
  const { paper, ink, inkSecondary, accent } = skinNamed(kind);
  const light = colorLuminance(paper) > 0.5;
  return {
    '--paper': cssColor(paper),
    '--startup-ink': light ? cssColor(ink) : '#ffffff',
    '--startup-ink-secondary': light ? cssColor(inkSecondary) : '#ffffff',
    '--startup-accent': light ? cssColor(accent) : '#ffffff',
    'color-scheme': light ? 'light' : 'dark',
  };
}

type EarlyFile = Partial<Pick<HTMLLinkElement, 'rel' | 'as' | 'href' | 'crossOrigin'>>;

/** The scripts of the first steps with what they import, but for what the first script brings along. */
function earlyScripts(bundle: Rollup.OutputBundle): ReadonlySet<string> {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
  const withImports = ({ fileName, imports }: Rollup.OutputChunk) => [fileName, ...imports];
  const first = new Set(chunks.filter(({ isEntry }) => isEntry).flatMap(withImports));
  const early = chunks.filter(({ name }) => earlyChunkNames.some((chunk) => chunk === name));
  return new Set(early.flatMap(withImports).filter((fileName) => !first.has(fileName)));
}

/**
 * What start-up asks for one after the other comes together, soon after the first script. The
 * database's worker finds its file in the browser's cache.
 */
function earlyFiles(bundle: Rollup.OutputBundle): readonly EarlyFile[] {
  const scripts = earlyScripts(bundle);
  return Object.keys(bundle).flatMap((fileName) => {
    const file = { crossOrigin: '', href: `/${fileName}` };
    if (/sqlite3.*\.wasm$/.test(fileName)) return { rel: 'preload', as: 'fetch', ...file };
    if (scripts.has(fileName)) return { rel: 'modulepreload', ...file };
    const isEarlyStyle =
      fileName.endsWith('.css') && earlyChunkNames.some((name) => fileName.includes(`/${name}-`));
    return isEarlyStyle ? { rel: 'preload', as: 'style', ...file } : [];
  });
}

function earlyWorker(bundle: Rollup.OutputBundle): HtmlTagDescriptor[] {
  const fileName = Object.keys(bundle).find((name) => /records\.worker.*\.js$/.test(name));
  if (fileName === undefined) return [];
  return [headScript('start-records-worker.js', '__RECORDS_WORKER__', `/${fileName}`)];
}

interface StartupPageOptions {
  /** Where people are asked before anything is kept, nothing starts before their answer. */
  readonly asksFirst: boolean;
}

/** Lets the page itself begin in the skin that the user has chosen. */
export function startupPage({ asksFirst }: StartupPageOptions): Plugin {
  return {
    name: 'startup-page',
    transformIndexHtml(_html, { bundle = {} }) {
      const colors = Object.fromEntries(skinTypes.map((kind) => [kind, startupColors(kind)]));
      const texts = { en: lostFileTexts('en'), zh: lostFileTexts('zh') };
      return [
        {
          tag: 'meta',
          attrs: { name: 'description', content: shell.appDescription.en },
          injectTo: 'head',
        },
        headScript('read-startup-skin.js', '__STARTUP_COLORS__', colors),
        ...(asksFirst ? [] : earlyWorker(bundle)),
        headScript('hear-lost-files.js', '__LOST_FILE_TEXTS__', texts),
        headScript('fetch-early-files.js', '__EARLY_FILES__', earlyFiles(bundle)),
      ];
    },
  };
}
