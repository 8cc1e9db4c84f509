import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

const cache = join(import.meta.dirname, '../../.cache/sources');

/** The folder of a Debian package that a table is made from, unpacked under `.cache/` on first use. */
export function debianPackage(name: string): string {
  const folder = join(cache, `debian+${name}`);
  if (!existsSync(folder)) {
    mkdirSync(folder, { recursive: true });
    execFileSync('apt-get', ['download', name], {
      cwd: cache,
      stdio: ['ignore', 'ignore', 'pipe'],
    });
    const archive = readdirSync(cache).find((file) => file.startsWith(`${name}_`)) ?? '';
    execFileSync('dpkg-deb', ['-x', join(cache, archive), folder]);
  }
  return folder;
}
