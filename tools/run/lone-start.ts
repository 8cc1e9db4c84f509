import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { setTimeout as rest } from 'node:timers/promises';
import { browserArguments, ensureBrowser } from './browser.ts';

interface LoneStart<T> {
  readonly address: string;
  /** Runs before the page's own scripts. */
  readonly before: string;
  readonly slowing: number;
  /** How long the page is left alone. */
  readonly restMs: number;
  /** Asked of the page at the end. */
  readonly read: () => Promise<T>;
}

interface Answer {
  readonly id?: number;
  readonly result?: unknown;
}

/** The browser's own debugging protocol: JSON texts, each with a zero at its end. */
function talkTo(input: Writable, output: Readable) {
  const waiting = new Map<number, (answer: Answer) => void>();
  let unread = '';
  let lastId = 0;
  output.setEncoding('utf8').on('data', (text: string) => {
    const messages = (unread + text).split('\0');
    unread = messages.pop()!;
    for (const message of messages) {
      const answer: Answer = JSON.parse(message);
      if (answer.id !== undefined) waiting.get(answer.id)?.(answer);
    }
  });
  return <T>(method: string, params: object = {}, sessionId?: string): Promise<T> =>
    new Promise((resolve) => {
      lastId += 1;
      waiting.set(lastId, ({ result }) => resolve(result as T));
      input.write(`${JSON.stringify({ id: lastId, method, params, sessionId })}\0`);
    });
}

/**
 * Opens a page in a new profile as a phone does: what steers a page brings scripts of its own into
 * it, and has it keep more of its own, which takes a tenth of a start.
 */
export async function measureLoneStart<T>(start: LoneStart<T>): Promise<T> {
  const profile = mkdtempSync(join(tmpdir(), 'start-'));
  const options = ['--headless=new', '--no-first-run', '--remote-debugging-pipe'];
  const browser = spawn(
    ensureBrowser(),
    [...browserArguments, ...options, `--user-data-dir=${profile}`, 'about:blank'],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] },
  );
  const gone = new Promise((resolve) => browser.once('exit', resolve));
  const call = talkTo(browser.stdio[3] as Writable, browser.stdio[4] as Readable);
  try {
    const { targetId } = await call<{ targetId: string }>('Target.createTarget', {
      url: 'about:blank',
    });
    const target = { targetId, flatten: true };
    const { sessionId } = await call<{ sessionId: string }>('Target.attachToTarget', target);
    const tell = <A>(method: string, params?: object) => call<A>(method, params, sessionId);
    const size = { width: 390, height: 844, deviceScaleFactor: 1, mobile: true };
    await tell('Emulation.setDeviceMetricsOverride', size);
    await tell('Page.enable');
    await tell('Page.addScriptToEvaluateOnNewDocument', { source: start.before });
    await tell('Emulation.setCPUThrottlingRate', { rate: start.slowing });
    await tell('Page.navigate', { url: start.address });
    await rest(start.restMs);
    const expression = `(${start.read})()`;
    const { result } = await tell<{ result: { value: T } }>('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
    });
    return result.value;
  } finally {
    // Ended from outside, it would leave others behind that still write.
    void call('Browser.close');
    await gone;
    rmSync(profile, { recursive: true, force: true, maxRetries: 5, retryDelay: 200 });
  }
}
