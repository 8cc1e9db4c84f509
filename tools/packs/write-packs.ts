import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { contentPacks, type MadeFile, textTables } from './build-packs.ts';

const project = join(import.meta.dirname, '../..');
const packsFolder = join(project, 'assets/packs');
const draftsFolder = join(project, '.cache');

function contentOf(file: string): Buffer | undefined {
  try {
    return readFileSync(file);
  } catch {
    return undefined;
  }
}

/** Writes what differs from what is there. Other programs read meanwhile, and never half a file. */
function writeFiles(folder: string, files: readonly MadeFile[]): string {
  mkdirSync(draftsFolder, { recursive: true });
  const drafts = mkdtempSync(join(draftsFolder, 'packs-'));
  const lines = files.map(({ path, text }) => {
    const file = join(folder, path);
    const isSame = contentOf(file)?.equals(Buffer.from(text)) ?? false;
    if (!isSame) {
      const draft = join(drafts, 'draft');
      writeFileSync(draft, text);
      mkdirSync(dirname(file), { recursive: true });
      renameSync(draft, file);
    }
    return `${path}: ${isSame ? 'unchanged' : 'written'}, ${text.length} characters`;
  });
  rmSync(drafts, { recursive: true });
  return lines.join('\n');
}

/** The app takes in whatever stands among its packs. */
function removeOthers(packs: readonly MadeFile[]): void {
  const made = new Set(packs.map(({ path }) => join(packsFolder, path)));
  for (const entry of readdirSync(packsFolder, { recursive: true, withFileTypes: true })) {
    const file = join(entry.parentPath, entry.name);
    if (entry.isFile() && !made.has(file)) rmSync(file, { force: true });
  }
}

/** Puts the content packs together from the texts, and says of each what became of it. */
export function writePacks(): string {
  const packs = contentPacks();
  const told = writeFiles(packsFolder, packs);
  removeOthers(packs);
  return told;
}

export const writeTextTables = (): string => writeFiles(project, textTables());
