/*
 * Installs whatever packages are missing, then runs start.ts through tsx.
 */
import { runWithPackages } from './with-packages.mjs';

await runWithPackages('./start.ts');
