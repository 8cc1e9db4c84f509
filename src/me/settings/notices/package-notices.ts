/*
 * Gathers the licence texts of the shipped npm packages from the lock file and `node_modules`. The
 * lock file says which packages count, `licenceOf` reads their texts and `productName` gives the
 * title. It reads the disk synchronously and needs the packages to be installed.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Notice } from './notices.ts';

interface LockedPackage {
  /**
   * npm writes these flags when they hold and otherwise leaves them out.
   */
  readonly dev?: true;
  readonly optional?: true;
}

/**
 * Four steps up: from `notices` over `settings`, `me` and `src` to the project's root. Moving this
 * file means counting again.
 */
const project = join(import.meta.dirname, '../../../..');
const faces = '@fontsource/';

/** Faces go by the name that people know them under. */
function productName(packageName: string): string {
  if (packageName === 'lxgw-wenkai-webfont') return 'LXGW WenKai';
  if (!packageName.startsWith(faces)) return packageName;
  const words = packageName.slice(faces.length).split('-');
  return words
    .map((word) => (word === 'kr' ? 'KR' : word.charAt(0).toUpperCase() + word.slice(1)))
    .join(' ');
}

function licenceOf(packageName: string): string {
  const folder = join(project, 'node_modules', packageName);
  // Takes names such as LICENSE, licence.md, OFL.txt and NOTICE in any case. The word boundary
  // keeps out longer words such as 'licenses'.
  const files = readdirSync(folder).filter((name) => /^(licen[cs]e|ofl|notice)\b/i.test(name));
  // Better no build than a package that goes out without its terms.
  if (files.length === 0) throw new Error(`${packageName} is shipped without its licence`);
  return files.map((name) => readFileSync(join(folder, name), 'utf8').trim()).join('\n\n');
}

/** One notice for each package that goes out with the app. */
export function packageNotices(): readonly Notice[] {
  const lock = JSON.parse(readFileSync(join(project, 'package-lock.json'), 'utf8'));
  // The empty path is the project itself. A nested path such as 'node_modules/a/node_modules/b'
  // becomes 'a/node_modules/b', which still leads `licenceOf` to the right folder.
  return Object.entries(lock.packages as Readonly<Record<string, LockedPackage>>)
    .filter(([path, { dev, optional }]) => path !== '' && !dev && !optional)
    .map(([path]) => path.slice('node_modules/'.length))
    .map((name) => ({ products: [productName(name)], text: licenceOf(name) }));
}
