/*
 * Installs missing packages before test.ts starts the tools among them.
 */
import { runWithPackages } from './with-packages.mjs';

await runWithPackages('./test.ts');
