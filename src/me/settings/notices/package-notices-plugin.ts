/*
 * Serves the package notices as a virtual module, gathered while the app is built.
 */
import type { Plugin } from 'vite';
import { packageNotices } from './package-notices.ts';

/**
 * Must be the same name as in the import and in the module's type declaration.
 */
const moduleId = 'virtual:package-notices';

export function packageNoticesFile(): Plugin {
  return {
    name: 'package-notices',
    // The leading null character is Rollup's custom for virtual modules and keeps other plugins
    // from looking for a file. `undefined` leaves other ids to them.
    resolveId: (id) => (id === moduleId ? `\0${id}` : undefined),
    // The licences are read here, so a package without one fails the build.
    load: (id) =>
      id === `\0${moduleId}` ? `export default ${JSON.stringify(packageNotices())}` : undefined,
  };
}
