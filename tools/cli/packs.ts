/** Puts the packaged content packs together from `texts/` and stamps them with their digest. */
import { writePacks } from '../packs/write-packs.ts';

console.log(writePacks());
