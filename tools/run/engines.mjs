/*
 * Hands the engines' look.ts to runWithPackages and waits for it.
 */
import { runWithPackages } from './with-packages.mjs';

await runWithPackages('../engines/look.ts');
