/** Puts the packaged content packs together from `tools/packs/` and stamps them with their digest. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { contentPacks } from '../packs/build-packs.ts';

const assets = join(import.meta.dirname, '../../assets');

for (const { path, text } of contentPacks()) {
  const file = join(assets, path, 'zh-Hans.json');
  mkdirSync(dirname(file), { recursive: true });
  const before = (() => {
    try {
      return readFileSync(file, 'utf8');
    } catch {
      return '';
    }
  })();
  writeFileSync(file, text);
  console.log(`${path}: ${before === text ? 'unchanged' : 'written'}, ${text.length} characters`);
}
