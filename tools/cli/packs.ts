/**
 * Puts the packaged content packs together from `texts/` and stamps them with their digest. With
 * `--against FOLDER` it compares the old books with texts as handed down.
 */
import { classicsAgainst } from '../packs/classics/against.ts';
import { writePacks } from '../packs/write-packs.ts';

const [option, folder] = process.argv.slice(2);
console.log(option === '--against' && folder ? classicsAgainst(folder) : writePacks());
