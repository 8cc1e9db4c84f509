import { execFile, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { promisify } from 'node:util';
import { ensurePrograms, findProgram } from '../run/browser.ts';
import { introducedScript } from '../run/introduced.ts';
import type { ServedApp } from '../run/serve.ts';
import { type Engine, scriptBeside, usualWindow, watchScript } from './engine.ts';

const python = '/usr/bin/python3';
const bindings =
  "import gi; gi.require_version('WebKit2', '4.1'); from gi.repository import WebKit2";

const isThere = (): boolean =>
  ['Xvfb', 'xdotool', 'import'].every((name) => findProgram([name]) !== undefined) &&
  spawnSync(python, ['-c', bindings], { stdio: 'ignore' }).status === 0;

/** Serves the app once more, with the file handles that its workers find in Safari. */
async function serveWithSyncHandles(address: string): Promise<ServedApp> {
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
    async close() {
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

  serve: serveWithSyncHandles,

  async start(address, options) {
    const { width, height, language, isPrivate, home, photo } = { ...usualWindow, ...options };
    const size = `${width}x${height}x24`;
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', size, '-terminate'], {
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const display = await lineOf(screen.stdout, /^(\d+)$/);
    // It draws without a graphics card, and several windows share the machine.
    const env = { ...process.env, LP_NUM_THREADS: '1', DISPLAY: `:${display}` };

    // A private window that held anything already would not be taken for one.
    const firstScript = watchScript + (isPrivate ? '' : introducedScript);
    const wishes = { width, height, language, isPrivate, photo, home, firstScript };
    const program = join(import.meta.dirname, 'webkit-window.py');
    const window = spawn(python, [program, JSON.stringify(wishes)], {
      env,
      stdio: ['pipe', 'pipe', 'ignore'],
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
    const run = promisify(execFile);
    const input = async (...words: readonly (string | number)[]) =>
      void (await run('xdotool', words.map(String), { env }));

    return {
      errors,
      open: async (path) => void (await ask('go', address + path)),
      async run<T>(body: string) {
        const answer = await ask(
          'js',
          `const run = async () => {${body}}; return JSON.stringify({ value: await run() });`,
        );
        const { error, value } = JSON.parse(answer) as { error?: string; value: T };
        if (error !== undefined) throw new Error(error);
        return value;
      },
      press: ({ x, y }) => input('mousemove', Math.round(x), Math.round(y), 'click', 1),
      type: (text) => input('type', '--delay', 40, text),
      picture: async (file) => void (await run('import', ['-window', 'root', file], { env })),
      loseNetwork: async () => void (await ask('lose-network')),
      async close() {
        const ended = once(window, 'exit');
        await ask('end').catch(() => window.kill());
        await ended;
        screen.kill();
      },
    };
  },
};
