import { mkdirSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { buildApp, serveApp } from '../run/serve.ts';
import { type Engine, type EngineWindow, find, tap, until, wait } from './engine.ts';
import { firefox } from './firefox.ts';
import { type EnginePage, enginePages } from './pages.ts';
import { webkit } from './webkit.ts';

const folder = '.cache/engines';
const photo = resolve('assets/brand/icon-180.png');
const note = 'A quiet evening';
/** Only pages with this in their name are looked at. */
const wanted = process.argv[2] ?? '';

/** Pages come with a movement, and painters draw once their letters are there. */
const settleMs = 1500;

const castByNumbers = (window: EngineWindow): Promise<void> =>
  tap(window, '[data-testid="method-glyph-numbers"]', '8', 'Next', '9', 'Next', '7', 'Cast');

/** How many bytes the first photo on a card has; nothing while it isn't there. */
const photoBytes = (window: EngineWindow) =>
  window.run<number | undefined>(`
    const picture = document.querySelector('[data-testid="back-photo-0"] img');
    return picture && (await (await fetch(picture.src)).blob()).size;`);

const keepOnCard = async (window: EngineWindow): Promise<void> => {
  await tap(window, 'Note', '[data-testid="sign-note-field"]');
  await window.type(note);
  await until('the note in its field', () =>
    window.run(`return document.activeElement.value === ${JSON.stringify(note)}`),
  );
  await tap(window, '[data-testid="sign-photo-ring"]', 'Choose from library');
  await find(window, '[data-testid="back-photo-0"]');
  await tap(window, '[data-testid^="ring-"]');
};

const findOnCard = async (window: EngineWindow): Promise<void> => {
  await tap(
    window,
    '[data-testid="tab-item-1"]',
    '[data-slip]',
    '[data-testid="sign-turn-action"]',
  );
  await find(window, `[data-testid="sign-note-area"][aria-label*="${note}"]`);
  await until('the photo with its bytes', () => photoBytes(window));
};

const openPage = async (
  window: EngineWindow,
  { path = '/', taps = [], shows }: EnginePage,
): Promise<void> => {
  await window.open(path);
  await tap(window, ...taps);
  await find(window, shows);
};

/** Goes through the app in one engine, and gives everything that is wrong there. */
async function lookWith(engine: Engine, address: string): Promise<readonly string[]> {
  const faults: string[] = [];

  /** Each step is tried, whatever became of the one before. */
  async function look(window: EngineWindow, name: string, work: () => Promise<void>) {
    const say = (fault: string) => faults.push(`${engine.name}, ${name}: ${fault}`);
    try {
      await work();
    } catch (error) {
      say(error instanceof Error ? error.message : String(error));
    }
    await wait(settleMs);
    await window.picture(join(folder, `${name}.${engine.name}.png`));
    const broken = await window.run<string[]>('return brokenLines()').catch(() => []);
    for (const line of broken) say(`a line begins inside a word: "${line}"`);
    for (const error of window.errors.splice(0)) say(error);
  }

  const window = await engine.start(address, { photo });
  await look(window, 'card', async () => {
    await window.open('/');
    await castByNumbers(window);
    await find(window, '[data-testid="sign-face-front"]');
  });
  await look(window, 'card-back', () => keepOnCard(window));
  await look(window, 'card-again', async () => {
    await window.open('/');
    await findOnCard(window);
  });
  for (const page of enginePages.filter(({ name }) => name.includes(wanted)))
    await look(window, page.name, () => openPage(window, page));
  await window.close();

  const privateWindow = await engine.start(address, { photo, isPrivate: true });
  await look(privateWindow, 'private', async () => {
    await privateWindow.open('/');
    await find(privateWindow, 'This is a private window');
    await tap(privateWindow, 'Skip');
    await castByNumbers(privateWindow);
    await keepOnCard(privateWindow);
  });
  await privateWindow.close();
  return faults;
}

const engines = [webkit, firefox];
for (const engine of engines) engine.ensure();
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
await buildApp('production');
const { address, close } = await serveApp('production');
const faults = (await Promise.all(engines.map((engine) => lookWith(engine, address)))).flat();
await close();

for (const fault of faults) console.error(fault);
console.log(`Pictures of all pages: ${folder}/`);
process.exitCode = faults.length > 0 ? 1 : 0;
