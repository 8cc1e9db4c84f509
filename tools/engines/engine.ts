import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pause } from '../../src/base/pause.ts';
import type { ServedApp } from '../run/serve.ts';

export interface EngineOptions {
  readonly width?: number;
  readonly height?: number;
  readonly language?: string;
  readonly isPrivate?: boolean;
  /** The folder in which the browser keeps everything. */
  readonly home: string;
  /** What is chosen wherever a page asks for a file. */
  readonly photo: string;
}

export const usualWindow = { width: 390, height: 844, language: 'en-GB', isPrivate: false };

export interface Point {
  readonly x: number;
  readonly y: number;
}

/** A window of some browser, with the app's address in mind. */
export interface EngineWindow {
  /** What the console called an error. */
  readonly errors: string[];
  open(path: string): Promise<void>;
  /** Runs the body of an async function in the page, and gives what it returns. */
  run<T>(body: string): Promise<T>;
  /** Lets go at once: on a busy machine any pause may become a hold. */
  press(point: Point): Promise<void>;
  type(text: string): Promise<void>;
  picture(file: string): Promise<void>;
  /** Ends the process that holds what pages have stored, where the browser has such a thing. */
  loseNetwork?(): Promise<void>;
  close(): Promise<void>;
}

export interface Engine {
  readonly name: string;
  /** Finds or installs what it needs; else it says what is missing. */
  ensure(): void;
  /** Serves the app once more, where this engine needs more than the app's own server gives. */
  serve?(address: string): Promise<ServedApp>;
  start(address: string, options: EngineOptions): Promise<EngineWindow>;
}

export const scriptBeside = (name: string): string =>
  readFileSync(join(import.meta.dirname, name), 'utf8');

/** What runs first in each page. */
export const watchScript = scriptBeside('watch-lines.js') + scriptBeside('watch-rest.js');

/** A browser that doesn't answer at all is given up after that. */
export const patienceMs = 180_000;
const mostLooks = 250;

/** Asks until there is an answer. It counts how often the page could say no: a busy one gets more time. */
export async function until<T>(
  what: string,
  ask: () => Promise<T | undefined | null | false>,
): Promise<T> {
  const endMs = performance.now() + patienceMs;
  let cause: unknown;
  for (let looks = 0; looks < mostLooks && performance.now() < endMs; looks += 1) {
    try {
      const answer = await ask();
      if (answer) return answer;
    } catch (error) {
      cause = error;
    }
    await pause(150);
  }
  throw new Error(`${what} didn't come`, { cause });
}

/** In the page: the middle of the last thing that is meant, once it stands still. */
const findPlace = `
  const isShown = (element) => {
    const { width, height } = element.getBoundingClientRect();
    const isAway = element.closest('[inert], [aria-hidden=true], :disabled, [aria-disabled=true]');
    const looks = { visibilityProperty: true, opacityProperty: isTouched };
    return width > 0 && height > 0 && !isAway && element.checkVisibility(looks);
  };
  const isCalled = (element) =>
    [element.getAttribute('aria-label'), element.innerText].some((name) => name?.trim().startsWith(wanted));
  const controls = 'button, a, input, label, summary, [role], h1, h2, h3, p';
  const found = (
    wanted.startsWith('[')
      ? [...document.querySelectorAll(wanted)]
      : [...document.querySelectorAll(controls)].filter(isCalled)
  ).filter(isShown).at(-1);
  if (!found) return null;
  found.scrollIntoView({ block: 'nearest' });
  const middle = () => {
    const { x, y, width, height } = found.getBoundingClientRect();
    return { x: x + width / 2, y: y + height / 2 };
  };
  const before = middle();
  await new Promise((resolve) => setTimeout(resolve, 100));
  await new Promise(requestAnimationFrame);
  const after = middle();
  const isStill = Math.hypot(after.x - before.x, after.y - before.y) < 1;
  if (!found.isConnected || !isStill || (isTouched && isCarried(found))) return null;
  const control = found.closest('button, a, label') ?? found;
  return !isTouched || control.contains(document.elementFromPoint(after.x, after.y)) ? after : null;`;

/** One look: the place of what is wanted, if it is there now. */
const look = (window: EngineWindow, wanted: string, isTouched: boolean): Promise<Point | null> =>
  window.run(`const wanted = ${JSON.stringify(wanted)}, isTouched = ${isTouched};${findPlace}`);

/** Waits until something is there: a selector in brackets, or the beginning of its name or text. */
export const find = async (window: EngineWindow, wanted: string): Promise<void> =>
  void (await until(`"${wanted}"`, () => look(window, wanted, false)));

export async function tap(window: EngineWindow, ...names: readonly string[]): Promise<void> {
  for (const name of names) {
    await window.press(await until(`"${name}"`, () => look(window, name, true)));
    await pause(100);
  }
}

const dock = '[data-testid="tab-item-0"]';
const mostLayers = 8;

/** Back, until nothing lies over the tabs. */
export async function leaveLayers(window: EngineWindow): Promise<void> {
  for (let layers = 0; layers < mostLayers; layers += 1) {
    await window.run('return rested()');
    if (await look(window, dock, true)) return;
    await window.run('history.back()');
  }
  throw new Error('Back never led to the tabs');
}
