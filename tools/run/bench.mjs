/*
 * Hands bench.ts to runWithPackages and waits for it to settle.
 */
import { runWithPackages } from './with-packages.mjs';

await runWithPackages('./bench.ts');
