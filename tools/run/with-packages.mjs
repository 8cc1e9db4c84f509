import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const project = join(dirname(fileURLToPath(import.meta.url)), '../..');

const packagesIn = (file) => JSON.parse(readFileSync(join(project, file), 'utf8')).packages;

/** Whether node_modules holds what the lock file asks for; what is optional may be missing. */
function packagesAreThere() {
  if (!existsSync(join(project, 'node_modules/.package-lock.json'))) return false;
  const installed = packagesIn('node_modules/.package-lock.json');
  return Object.entries(packagesIn('package-lock.json')).every(
    ([path, { version, optional }]) =>
      path === '' || optional || installed[path]?.version === version,
  );
}

/** Installs the project's packages if any are missing. */
export function installPackages() {
  process.chdir(project);
  if (packagesAreThere()) return;
  console.log('Installing packages');
  const install = ['install', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'];
  const { status } = spawnSync('npm', install, { stdio: ['ignore', 'ignore', 'inherit'] });
  if (status === 0) return;
  console.error('The packages could not be installed. Is there a network?');
  process.exit(1);
}

/** The same, and then runs one of the commands beside this. */
export async function runWithPackages(command) {
  installPackages();
  const { register } = await import('tsx/esm/api');
  register();
  await import(command);
}
