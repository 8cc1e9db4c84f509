/*
 * Runs the app in a WebKitGTK window on a virtual screen, where Safari itself is not to be had.
 * The app is served through a small proxy that alters worker scripts and stylesheets on their way.
 * Starting goes in a fixed order: Xvfb names its display, the Python window program opens on it,
 * and that program prints the port it listens on. From then on, navigation and scripts go to that
 * port over HTTP, while clicks, typing and pictures go through the X display from outside the
 * page.
 */
import { execFile, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { text } from 'node:stream/consumers';
import { promisify } from 'node:util';
import { ensurePrograms, findProgram } from '../run/browser.ts';
import { introducedScript } from '../run/introduced.ts';
import type { ServedApp } from '../run/serve.ts';
import { type Engine, scriptBeside, usualWindow, watchScript } from './engine.ts';

const python = '/usr/bin/python3';
const bindings =
  "import gi; gi.require_version('WebKit2', '4.1'); from gi.repository import WebKit2";

/**
 * The bindings are tried by importing them, as a Python without them would pass a mere search for
 * the program. If Python cannot be started at all, the status is null and this is false too.
 */
const isThere = (): boolean =>
  ['Xvfb', 'xdotool', 'import'].every((name) => findProgram([name]) !== undefined) &&
  spawnSync(python, ['-c', bindings], { stdio: 'ignore' }).status === 0;

/**
 * Put in front of a worker's source, so that the replaced methods are there before the worker's
 * own code asks for a handle.
 */
const handles = scriptBeside('sync-handles.js');

/** What has to be changed in a file, by its name, for it to do here what it does in Safari. */
const changes: readonly (readonly [file: RegExp, (source: string) => string])[] = [
  [/(?<!service-)worker[^/]*\.js/, (source) => handles + source],
  // Canvases that are hidden in the other way come back empty.
  [/\.css/, (source) => source.replaceAll(/content-visibility: ?hidden/g, 'visibility:hidden')],
];

/** Serves the app once more, as Safari would understand it. */
async function serveAsForSafari(address: string): Promise<ServedApp> {
  const { hostname, port, host } = new URL(address);
  const answer = (request: IncomingMessage, response: ServerResponse) => {
    // The app sees its own host, not the proxy's port. Compression is declined, because the
    // changes below work on plain text.
    const headers = { ...request.headers, host, 'accept-encoding': 'identity' };
    const { url: path = '/', method } = request;
    const wanted = { hostname, port, path, method, headers, agent: false };
    const onward = http.request(wanted, (answered) => {
      const { statusCode = 500, headers } = answered;
      // The first pattern that fits the path decides. `/assets/worker-1.js` gets the handles;
      // `/service-worker.js` fits neither pattern and is piped through as it came.
      const [, change] = changes.find(([file]) => file.test(path)) ?? [];
      if (!change) return void answered.pipe(response.writeHead(statusCode, headers));
      // The changed text has another length, and the tag belonged to the unchanged one.
      const { 'content-length': _length, etag: _etag, ...others } = headers;
      text(answered).then(
        (source) => response.writeHead(statusCode, others).end(change(source)),
        () => response.destroy(),
      );
    });
    onward.on('error', () => response.destroy());
    request.pipe(onward);
  };
  const server = http.createServer(answer);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    async close() {
      // Closing alone takes no new connections but leaves busy ones open, so those are cut off
      // afterwards.
      server.close();
      server.closeAllConnections();
    },
  };
}

/** The first line that a program prints and that says this. */
function lineOf(output: Readable, pattern: RegExp): Promise<string> {
  // Resolves with the pattern's first group: `PORT 4000` gives `4000`. If the program ends its
  // output before such a line, this rejects; a close after the line changes nothing, since a
  // promise settles once.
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

  serve: serveAsForSafari,

  async start(address, options) {
    const { width, height, language, isPrivate, home, photo } = { ...usualWindow, ...options };
    const size = `${width}x${height}x24`;
    const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', size, '-terminate'], {
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    // Xvfb picks a free display itself and writes its number to descriptor 1, so several can run
    // side by side. The window needs it in DISPLAY: 99 becomes `:99`.
    const display = await lineOf(screen.stdout, /^(\d+)$/);
    // It draws without a graphics card, and several windows share the machine. Those that draw as if
    // there were one die now and then.
    const drawing = { LP_NUM_THREADS: '1', WEBKIT_SKIA_ENABLE_CPU_RENDERING: '1' };
    const env = { ...process.env, ...drawing, DISPLAY: `:${display}` };

    // A private window that held anything already would not be taken for one.
    const firstScript = watchScript + (isPrivate ? '' : introducedScript);
    const wishes = { width, height, language, isPrivate, photo, home, firstScript };
    const program = join(import.meta.dirname, 'webkit-window.py');
    const window = spawn(python, [program, JSON.stringify(wishes)], {
      env,
      stdio: ['pipe', 'pipe', 'ignore'],
    });
    const errors: string[] = [];
    // A second reader on the same output as the one that waits for the port. It goes on filling
    // the array that is handed out below.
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
      // The body stands inside an async function, so it has to `return` its result, and only what
      // survives JSON arrives here. An error reported by the window is thrown again on this side.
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
        // Listening starts before the request, or the window could be gone before anyone waits for
        // its exit. The screen goes last, as the window draws on it.
        const ended = once(window, 'exit');
        await ask('end').catch(() => window.kill());
        await ended;
        screen.kill();
      },
    };
  },
};
