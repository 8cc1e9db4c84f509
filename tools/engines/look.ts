/*
 * Goes through the app's pages in real browsers, takes a picture of each and counts what is wrong.
 * The app is built and served once, and all engines look at it side by side. Within an engine, a
 * first window casts a sign and keeps a note and a photo with it; its home folder is then copied
 * for several windows that share the list of pages, while a private window is tried beside them.
 * Every step goes through the inner `look`, which retries, takes the picture and adds to the
 * engine's count. The sum of the counts decides the exit code.
 */
import { cpSync, mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { availableParallelism, tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { buildApp, serveApp } from '../run/serve.ts';
import {
  type Engine,
  type EngineOptions,
  type EngineWindow,
  find,
  leaveLayers,
  tap,
  until,
} from './engine.ts';
import { firefox } from './firefox.ts';
import { type EnginePage, enginePages } from './pages.ts';
import { webkit } from './webkit.ts';

const folder = '.cache/engines';
const photo = resolve('assets/brand/icon-180.png');
const note = 'A quiet evening';
const allEngines = [webkit, firefox];

/** Names of engines, and parts of the names of pages: without any, all are looked at. */
const words = process.argv.slice(2);
const isEngine = (word: string) => allEngines.some(({ name }) => name === word);
/**
 * Without the name of an engine all are taken. `firefox wallpaper` means Firefox alone, with the
 * pages `wallpapers` and `wallpaper`, since part of a name is enough.
 */
const engines = allEngines.filter(({ name }) => words.includes(name) || !words.some(isEngine));
const wanted = words.filter((word) => !isEngine(word));
const pages = enginePages.filter(
  ({ name }) => wanted.length === 0 || wanted.some((word) => name.includes(word)),
);

/** Each window keeps about two cores busy while a page comes. */
const windowCount = Math.ceil(availableParallelism() / 2 / engines.length);

const homes = mkdtempSync(join(tmpdir(), 'tessavel-engines-'));
// An exit handler can only do synchronous work, hence `rmSync`.
process.on('exit', () => rmSync(homes, { recursive: true, force: true }));
const photoOnCard = '[data-testid="back-photo-0"]';

const castByNumbers = async (window: EngineWindow): Promise<void> => {
  await tap(window, '[data-testid="method-glyph-numbers"]', '8', 'Next', '9', 'Next', '7', 'Cast');
  await find(window, '[data-testid="sign-face-front"]');
};

/** How many bytes the first photo on a card has; nothing while it isn't there. */
const photoBytes = (window: EngineWindow) =>
  window.run<number | undefined>(`
    const picture = document.querySelector('${photoOnCard} img');
    return picture && (await (await fetch(picture.src)).blob()).size;`);

const keepOnCard = async (window: EngineWindow): Promise<void> => {
  await tap(window, '[data-testid="sign-act-记"]', '[data-testid="sign-note-field"]');
  await window.type(note);
  // Typing goes to whatever has the focus, so the field itself is asked whether the whole note has
  // arrived before the next tap.
  await until('the note in its field', () =>
    window.run(`return document.activeElement.value.includes(${JSON.stringify(note)})`),
  );
  await tap(window, '[data-testid="sign-photo-ring"]', 'Choose from library');
  await find(window, photoOnCard);
  await tap(window, '[data-testid^="ring-"]');
};

const openCard = async (window: EngineWindow): Promise<void> => {
  await window.open('/');
  await tap(window, '[data-testid="tab-item-1"]', '[data-slip]');
};

const findOnCard = async (window: EngineWindow): Promise<void> => {
  await tap(window, '[data-card="current"]');
  await find(window, `[data-testid="sign-note-area"][aria-label*="${note}"]`);
  // `until` goes on asking while the answer is falsy, so a photo of 0 bytes counts as not there
  // yet.
  await until('the photo with its bytes', () => photoBytes(window));
};

const showPage = async (window: EngineWindow, { taps = [], shows }: EnginePage): Promise<void> => {
  await tap(window, ...taps);
  await find(window, shows);
};

/** Goes through the app in one engine, names everything that is wrong there, and counts it. */
async function lookWith(engine: Engine, appAddress: string): Promise<number> {
  let faultCount = 0;
  const served = await engine.serve?.(appAddress);
  const address = served?.address ?? appAddress;
  // The engine's name is part of the folder, since engines run at the same time and use the same
  // window names.
  const homeOf = (name: string) => join(homes, `${engine.name}-${name}`);
  const start = (name: string, options: Partial<EngineOptions> = {}) => {
    mkdirSync(homeOf(name), { recursive: true });
    return engine.start(address, { photo, home: homeOf(name), ...options });
  };

  /** Each step is tried, whatever became of the one before, and once more if it fails. */
  async function look(
    window: EngineWindow,
    name: string,
    work: () => Promise<void>,
    workAgain = work,
  ): Promise<void> {
    const startMs = performance.now();
    const found: string[] = [];
    const causeOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
    // A first failure is only logged. It becomes a fault if the second attempt fails as well.
    await work().catch((error) => {
      console.log(`${engine.name}, ${name}: ${causeOf(error)}, so it is tried once more`);
      return workAgain().catch((again) => found.push(causeOf(again)));
    });
    // A page that can't answer here must not keep the picture from being taken, so the failure is
    // passed over.
    await window.run('return rested()').catch(() => {});
    await window.picture(join(folder, `${name}.${engine.name}.png`));
    const broken = await window.run<string[]>('return brokenLines()').catch(() => []);
    found.push(...broken.map((line) => `a line begins inside a word: "${line}"`));
    // Emptied with `splice`, so that the next step in this window doesn't count the same errors
    // again. Those from a failed first attempt are included.
    found.push(...window.errors.splice(0));
    const seconds = Math.round((performance.now() - startMs) / 1000);
    console.log(`${engine.name}, ${name}: ${seconds} s`);
    for (const fault of found) console.error(`  ${fault}`);
    faultCount += found.length;
  }

  async function fillHome(): Promise<void> {
    const window = await start('first');
    await look(window, 'card', async () => {
      await window.open('/');
      await castByNumbers(window);
    });
    const keep = () => keepOnCard(window);
    // The first attempt goes on from the card just cast. A failed one may have stopped anywhere,
    // so the second opens the card anew.
    await look(window, 'card-back', keep, () => openCard(window).then(keep));
    // Loads the app again, to see that the note and the photo were really stored.
    await look(window, 'card-again', async () => {
      await openCard(window);
      await findOnCard(window);
    });
    // The folder is copied next, so the browser has to be done with it.
    await window.close();
  }

  async function lookInPrivate(): Promise<void> {
    const window = await start('private', { isPrivate: true });
    await look(window, 'private', async () => {
      await window.open('/');
      await find(window, 'This is a private window');
      await tap(window, 'Skip');
      await castByNumbers(window);
      await keepOnCard(window);
    });
    await window.close();
  }

  /** Takes the next page as long as there is one, beside others that do the same. */
  async function lookAtNext(place: number, next: Iterable<EnginePage>): Promise<void> {
    // Each window gets a copy of its own, with the sign, note and photo already in it, because a
    // browser's folder can't be shared by two running at once.
    cpSync(homeOf('first'), homeOf(`${place}`), { recursive: true });
    const window = await start(`${place}`);
    let canFollow = false;
    for (const page of next) {
      const { name, path } = page;
      const load = () => window.open(path ?? '/').then(() => showPage(window, page));
      // To come from the page before is quicker than a new start, and what people do. From one that
      // an address has opened, Back may lead out of the app.
      const follow = () => leaveLayers(window).then(() => showPage(window, page));
      // In a single window, `classics` follows the page before, `reader` loads by its path,
      // `knowledge` loads too because a path came before it, and `atlas` follows again. A second
      // attempt always loads.
      await look(window, name, canFollow && !path ? follow : load, load);
      canFollow = !path;
    }
    await window.close();
  }

  async function lookAtPages(): Promise<void> {
    await fillHome();
    // One iterator for all windows: each takes the next page when it is free, so no page is looked
    // at twice and a slow one holds up only its own window.
    const next = pages.values();
    await Promise.all(Array.from({ length: windowCount }, (_, place) => lookAtNext(place, next)));
  }

  await Promise.all([lookInPrivate(), lookAtPages()]);
  // Only after both the private window and the others are done with this address.
  await served?.close();
  return faultCount;
}

// Comes before the build, so that a missing browser is noticed early.
for (const engine of engines) engine.ensure();
// Only a full run clears the old pictures; a run for some pages or engines replaces just its own.
if (words.length === 0) rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
await buildApp('trial');
const { address, close } = await serveApp('trial');
const counts = await Promise.all(engines.map((engine) => lookWith(engine, address)));
await close();

const faultCount = counts.reduce((sum, count) => sum + count, 0);
console.log(`${faultCount} faults. Pictures of all pages: ${folder}/`);
process.exitCode = faultCount > 0 ? 1 : 0;
