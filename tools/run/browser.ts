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

/** The Chromium of this machine: the one named by CHROMIUM, else one on the PATH. */
export function findBrowser(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  const onPath = folders.flatMap((folder) => names.map((name) => join(folder, name)));
  return [...onPath, ...usualPlaces].find(canRun);
}

/** The same, installed from Debian's packages where that is possible without asking anyone. */
export function ensureBrowser(): string {
  const found = findBrowser();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('Installing Chromium');
    const apt = (...options: string[]) =>
      execFileSync('apt-get', ['-qq', ...options], {
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
        stdio: ['ignore', 'ignore', 'inherit'],
      });
    apt('update');
    apt('install', '--yes', '--no-install-recommends', 'chromium', ...letters);
    const installed = findBrowser();
    if (installed) return installed;
  }
  console.error(
    'No browser found. Install Chromium or Chrome, or name its program in the setting CHROMIUM.',
  );
  process.exit(1);
}

/** What a browser started by a script needs: Chromium refuses its sandbox to root. */
export const browserArguments: readonly string[] = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
