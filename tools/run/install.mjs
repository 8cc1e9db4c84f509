/*
 * Calls installPackages alone, naming no script to run afterwards.
 */
import { installPackages } from './with-packages.mjs';

installPackages();
