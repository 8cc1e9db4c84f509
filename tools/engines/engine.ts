import { readFileSync } from 'node:fs';
import { join } from 'node:path';

export interface EngineOptions {
  readonly width?: number;
  readonly height?: number;
  readonly language?: string;
  readonly isPrivate?: boolean;
  /** What is chosen wherever a page asks for a file. */
  readonly photo: string;
}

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
  start(address: string, options: EngineOptions): Promise<EngineWindow>;
}

export const scriptBeside = (name: string): string =>
  readFileSync(join(import.meta.dirname, name), 'utf8');

export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** For machines that have much else to do. */
const patienceMs = 180_000;

/** Asks until there is an answer. */
export async function until<T>(
  what: string,
  ask: () => Promise<T | undefined | null | false>,
): Promise<T> {
  const endMs = performance.now() + patienceMs;
  let cause: unknown;
  while (performance.now() < endMs) {
    try {
      const answer = await ask();
      if (answer) return answer;
    } catch (error) {
      cause = error;
    }
    await wait(150);
  }
  throw new Error(`${what} didn't come`, { cause });
}

/** In the page: the middle of the last thing that is meant, once it stands still. */
const findPlace = `
  const isShown = (element) => {
    const { width, height } = element.getBoundingClientRect();
    const isAway = element.closest('[inert], [aria-hidden=true], :disabled, [aria-disabled=true]');
    return width > 0 && height > 0 && !isAway && element.checkVisibility({ visibilityProperty: true });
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
  return found.isConnected && isStill ? after : null;`;

/** Waits until something is there: a selector in brackets, or the beginning of its name or text. */
export const find = (window: EngineWindow, wanted: string): Promise<Point> =>
  until(`"${wanted}"`, () =>
    window.run<Point | null>(`const wanted = ${JSON.stringify(wanted)};${findPlace}`),
  );

export async function tap(window: EngineWindow, ...names: readonly string[]): Promise<void> {
  for (const name of names) {
    await window.press(await find(window, name));
    await wait(300);
  }
}
