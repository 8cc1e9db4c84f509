import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { contentPacks } from './build-packs.ts';

const project = join(import.meta.dirname, '../..');

/** Writes the packs that differ from what is there, and says of each what became of it. */
export function writePacks(): string {
  const lines = contentPacks().map(({ path, text }) => {
    const file = join(project, path);
    const isSame = existsSync(file) && readFileSync(file).equals(Buffer.from(text));
    mkdirSync(dirname(file), { recursive: true });
    if (!isSame) writeFileSync(file, text);
    return `${path}: ${isSame ? 'unchanged' : 'written'}, ${text.length} characters`;
  });
  return lines.join('\n');
}
