import { execFileSync, spawn, spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { ensurePrograms, findProgram } from '../run/browser.ts';
import { introducedScript } from '../run/introduced.ts';
import { type Engine, scriptBeside } from './engine.ts';

const python = '/usr/bin/python3';
const bindings =
  "import gi; gi.require_version('WebKit2', '4.1'); from gi.repository import WebKit2";

const isThere = (): boolean =>
  ['Xvfb', 'xdotool', 'import'].every((name) => findProgram([name]) !== undefined) &&
  spawnSync(python, ['-c', bindings], { stdio: 'ignore' }).status === 0;

/** Serves the app once more, with the file handles that its workers find in Safari. */
async function serveWithSyncHandles(address: string) {
  const { hostname, port, host } = new URL(address);
  const handles = scriptBeside('sync-handles.js');
  const answer = (request: IncomingMessage, response: ServerResponse) => {
    const headers = { ...request.headers, host, 'accept-encoding': 'identity' };
    const { url: path = '/', method } = request;
    const onward = http.request({ hostname, port, path, method, headers }, (answered) => {
      const { 'content-length': length, etag, ...others } = answered.headers;
      const isWorker = /worker[^/]*\.js/.test(path);
      response.writeHead(answered.statusCode ?? 500, isWorker ? others : answered.headers);
      if (isWorker) response.write(handles);
      answered.pipe(response);
    });
    onward.on('error', () => response.destroy());
    request.pipe(onward);
  };
  const server = http.createServer(answer);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    close() {
      server.close();
      server.closeAllConnections();
    },
  };
}

/** The first line that a program prints and that says this. */
function lineOf(output: Readable, pattern: RegExp): Promise<string> {
  return new Promise((resolve, reject) => {
    const lines = createInterface({ input: output });
    lines.on('line', (line) => {
      const [, found] = pattern.exec(line) ?? [];
      if (found !== undefined) resolve(found);
    });
    lines.on('close', () => reject(new Error('A window of WebKit could not be opened')));
  });
}

export const webkit: Engine = {
  name: 'webkit',

  ensure: () =>
    ensurePrograms({
      name: 'WebKitGTK',
      packages: [
        ...['xvfb', 'xdotool', 'imagemagick'],
        ...['python3-gi', 'python3-gi-cairo', 'gir1.2-webkit2-4.1'],
      ],
      isThere,
      otherwise: 'It needs Linux with Xvfb, xdotool, ImageMagick and Python’s WebKit2 4.1.',
    }),

  async start(address, options) {
    const { width = 390, height = 844, language = 'en-GB', isPrivate = false, photo } = options;
    const folder = mkdtempSync(join(tmpdir(), 'tessavel-webkit-'));
    const served = await serveWithSyncHandles(address);

    const size = `${width}x${height}x24`;
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', size], {
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const display = await lineOf(screen.stdout, /^(\d+)$/);
    const env = { ...process.env, DISPLAY: `:${display}` };

    // A private window that held anything already would not be taken for one.
    const firstScript = scriptBeside('watch-lines.js') + (isPrivate ? '' : introducedScript);
    const wishes = { width, height, language, isPrivate, photo, folder, firstScript };
    const program = join(import.meta.dirname, 'webkit-window.py');
    const window = spawn(python, [program, JSON.stringify(wishes)], {
      env,
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const errors: string[] = [];
    createInterface({ input: window.stdout }).on('line', (line) => {
      if (/CONSOLE.*ERROR/.test(line)) errors.push(line);
    });
    const control = await lineOf(window.stdout, /^PORT (\d+)$/);

    const ask = async (verb: string, body = ''): Promise<string> => {
      const request = { method: 'POST', body };
      return (await fetch(`http://127.0.0.1:${control}/${verb}`, request)).text();
    };
    const mouse = (...words: readonly (string | number)[]) =>
      execFileSync('xdotool', words.map(String), { env });

    return {
      errors,
      open: async (path) => void (await ask('go', served.address + path)),
      async run<T>(body: string) {
        const answer = await ask(
          'js',
          `const run = async () => {${body}}; return JSON.stringify({ value: await run() });`,
        );
        const { error, value } = JSON.parse(answer) as { error?: string; value: T };
        if (error !== undefined) throw new Error(error);
        return value;
      },
      async press({ x, y }) {
        mouse('mousemove', Math.round(x), Math.round(y), 'mousedown', 1, 'sleep', 0.06);
        mouse('mouseup', 1);
      },
      type: async (text) => void mouse('type', '--delay', 40, text),
      picture: async (file) => void execFileSync('import', ['-window', 'root', file], { env }),
      loseNetwork: async () => void (await ask('lose-network')),
      async close() {
        await ask('end').catch(() => {});
        window.kill();
        screen.kill();
        served.close();
        rmSync(folder, { recursive: true, force: true });
      },
    };
  },
};
