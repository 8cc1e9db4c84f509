/*
 * Fetches a Debian package with apt-get, unpacks it into a cache folder and reads one font from
 * there.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const cache = join(import.meta.dirname, '../../.cache/debian');

/** A font out of a package of Debian's, which is downloaded once. */
export function debianFont(name: string, file: string): Buffer {
  const path = join(cache, name, 'usr/share/fonts/truetype', file);
  if (!existsSync(path)) {
    mkdirSync(cache, { recursive: true });
    execFileSync('apt-get', ['download', name], { cwd: cache });
    // The shell is needed to expand the star; the name reaches it as $0.
    execFileSync('sh', ['-c', 'dpkg-deb -x "$0"_*.deb "$0"', name], { cwd: cache });
  }
  return readFileSync(path);
}
