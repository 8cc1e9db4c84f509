import { execFileSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
];

/** A machine without a browser rarely has letters for all the app's languages. */
const letters = ['fonts-noto-core', 'fonts-noto-cjk'];

const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

function canRun(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The first of these programs that is on the PATH or in one of the other places. */
export function findProgram(
  programs: readonly string[],
  places: readonly string[] = [],
): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const onPath = folders.flatMap((folder) => programs.map((name) => join(folder, name)));
  return [...onPath, ...places].find(canRun);
}

interface Programs {
  readonly name: string;
  /** In Debian. */
  readonly packages: readonly string[];
  readonly isThere: () => boolean;
  /** What people can do themselves. */
  readonly otherwise: string;
}

/** Installs programs that are missing where that is possible without asking anyone. */
export function ensurePrograms({ name, packages, isThere, otherwise }: Programs): void {
  if (isThere()) return;
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log(`Installing ${name}`);
    const apt = (...options: string[]) =>
      execFileSync('apt-get', ['-qq', ...options], {
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
        stdio: ['ignore', 'ignore', 'inherit'],
      });
    apt('update');
    apt('install', '--yes', '--no-install-recommends', ...packages);
    if (isThere()) return;
  }
  console.error(`${name} was not found. ${otherwise}`);
  process.exit(1);
}

/** The Chromium of this machine: the one named by CHROMIUM, else one on the PATH. */
export const findBrowser = (): string | undefined =>
  process.env.CHROMIUM ? process.env.CHROMIUM : findProgram(names, usualPlaces);

/** The same, installed if it is missing. */
export function ensureBrowser(): string {
  ensurePrograms({
    name: 'Chromium',
    packages: ['chromium', ...letters],
    isThere: () => findBrowser() !== undefined,
    otherwise: 'Install Chromium or Chrome, or name its program in the setting CHROMIUM.',
  });
  return findBrowser()!;
}

/** What a browser started by a script needs: Chromium refuses its sandbox to root. */
export const browserArguments: readonly string[] = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
