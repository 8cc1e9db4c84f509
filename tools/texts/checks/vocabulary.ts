import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { onDemandFor } from '../../../src/base/on-demand.ts';
import { textsFolder } from '../../../src/l10n/build/text-folders.ts';

const vocabularyOf = onDemandFor((language: string): string =>
  readFileSync(join(textsFolder, language, 'vocabulary.md'), 'utf8'),
);

/** What a language's vocabulary says of one thing, the apostrophe, say. */
export const vocabularyRow = (language: string, name: string): string =>
  new RegExp(`^\\| ${name} \\| (.*) \\|$`, 'm').exec(vocabularyOf(language))?.[1] ?? '';
