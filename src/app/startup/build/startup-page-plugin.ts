import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { HtmlTagDescriptor, Plugin } from 'vite';
import { colorLuminance, cssColor } from '../../../ui/color/color.ts';
import { type SkinType, skinNamed, skinTypes } from '../../../ui/skin/skins.ts';

const script = join(import.meta.dirname, 'read-startup-skin.js');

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

/** What start-up asks for after the first frame is fetched together with the first script. */
const preload = (fileName: string): HtmlTagDescriptor => ({
  tag: 'link',
  attrs: { rel: 'modulepreload', crossorigin: true, href: `/${fileName}` },
  injectTo: 'head',
});

/** Lets the page itself begin in the skin that the user has chosen. */
export function startupPage(): Plugin {
  return {
    name: 'startup-page',
    transformIndexHtml(_html, { bundle = {} }) {
      const colors = Object.fromEntries(skinTypes.map((kind) => [kind, startupColors(kind)]));
      const children = readFileSync(script, 'utf8').replace(
        '__STARTUP_COLORS__',
        JSON.stringify(colors),
      );
      return [
        { tag: 'script', children: `{\n${children}}`, injectTo: 'head' },
        ...Object.values(bundle)
          .filter((file) => file.type === 'chunk' && file.name === 'launch-app')
          .map(({ fileName }) => preload(fileName)),
      ];
    },
  };
}
