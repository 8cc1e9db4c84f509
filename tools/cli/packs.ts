/** Puts the packaged content packs together from `texts/` and stamps them with their digest. */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { contentPacks } from '../packs/build-packs.ts';

const assets = join(import.meta.dirname, '../../assets');

for (const { path, text } of contentPacks()) {
  const file = join(assets, path);
  const before = existsSync(file) ? readFileSync(file, 'utf8') : '';
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, text);
  console.log(`${path}: ${before === text ? 'unchanged' : 'written'}, ${text.length} characters`);
}
