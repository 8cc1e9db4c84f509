import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { codesIn, rangesOf } from '../unicode-ranges.ts';

interface Declaration {
  readonly prop: string;
  value: string;
  readonly parent?: { remove(): void };
  readonly source?: { readonly input: { readonly file?: string } };
}

const set = (declaration: Declaration, value: string) => {
  if (value !== declaration.value) declaration.value = value;
};

/** As their packages name them; the page itself has them from `first-letters.css`. */
const firstLetters = /\(\.\/files\/(inter|lora)-latin-400-normal\./;

/** What of the Chinese face we have in files of our own. */
const ownChinese = new Set(
  codesIn(readFileSync(join(import.meta.dirname, '../chinese-font.css'), 'utf8')),
);
const isHangul = (code: number): boolean => code >= 0xac00 && code < 0xd800;

/** Of the packages' fonts, what the app has no use for. */
export const neededFontsOnly = {
  postcssPlugin: 'needed-fonts-only',
  Declaration: {
    src(declaration: Declaration) {
      if (firstLetters.test(declaration.value)) declaration.parent?.remove();
      // Every browser that runs the app reads woff2; the older form would only be shipped.
      const older = /,\s*url\([^)]*\.woff['"]?\)\s*format\(['"]woff['"]\)/g;
      set(declaration, declaration.value.replace(older, ''));
    },
    'unicode-range'(declaration: Declaration) {
      if (!declaration.source?.input.file?.includes('lxgw-wenkai')) return;
      // With a letter in two files, browsers fetch both. The face has a few Korean syllables, too,
      // and a Korean title would be in two faces.
      const codes = codesIn(declaration.value).filter(
        (code) => !ownChinese.has(code) && !isHangul(code),
      );
      if (codes.length === 0) declaration.parent?.remove();
      else set(declaration, rangesOf(codes));
    },
  },
};
