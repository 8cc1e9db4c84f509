/**
 * Puts together from `texts/` the content packs, stamped with their digest, and the tables that the
 * app's scripts have of them. With `--against FOLDER` it compares the old books with texts as handed down.
 */
import { classicsAgainst } from '../packs/classics/against.ts';
import { writePacks, writeTextTables } from '../packs/write-packs.ts';

const [option, folder] = process.argv.slice(2);
const isComparison = option === '--against' && folder;
console.log(isComparison ? classicsAgainst(folder) : `${writePacks()}\n${writeTextTables()}`);
