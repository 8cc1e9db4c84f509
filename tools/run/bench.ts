/*
 * Finds the benchmark files under src, measures them one after another and prints a row for each
 * result. Files ending in .bench.ts run first, in this process or, when cold, in fresh ones. Those
 * ending in .browser-bench.ts follow, against two served builds in a slowed Chromium. Both kinds
 * are async generators of rows, so one loop prints them and deals with their failures.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { type BrowserContext, chromium } from 'playwright';
import type { Benchmark, BenchRow, BrowserBench } from './bench-types.ts';
import { browserArguments, ensureBrowser } from './browser.ts';
import { introducedScript } from './introduced.ts';
import { measureLoneStart } from './lone-start.ts';
import { formatMs, measureMs, median } from './measure.ts';
import { type BuildKind, buildApp, serveApp } from './serve.ts';

const slowing = 4;

/** `npm run bench -- WORD` measures only the files with the word in their path. */
const [word = ''] = process.argv.slice(2);
const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((path) => `src/${path}`)
  .filter((path) => path.includes(word))
  .toSorted();

const patienceMs = 120_000;
/** Names are told as soon as they are measured, so the column is as wide as most of them. */
const nameWidth = 60;

function tell({ name, median, aim }: BenchRow): void {
  console.log(`${name.padEnd(nameWidth)}  ${median.padStart(10)}${aim ? `   aim ${aim}` : ''}`);
}

/**
 * Resolved against the working directory, since a bare import would look beside this module.
 */
const load = async (file: string) => (await import(resolve(file))).default;

async function tellAll(rows: AsyncIterable<BenchRow>): Promise<void> {
  for await (const row of rows) tell(row);
}

/** A file that breaks or hangs has a row that says so, and the others go on. */
async function tellRowsOf(file: string, rows: AsyncIterable<BenchRow>): Promise<void> {
  // Losing the race does not stop the benchmark: its work may go on while the next file is
  // measured. The timer is unref'd, so it alone keeps no process alive.
  const hangs = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`${file} was given up`)), patienceMs).unref();
  });
  try {
    await Promise.race([tellAll(rows), hangs]);
  } catch (error) {
    // Remembered for the bare process.exit() at the end, which then reports failure although the
    // other files were still measured.
    process.exitCode = 1;
    console.error(error);
    tell({ name: file, median: 'FAILED' });
  }
}

const coldRuns = 5;

function measureColdMs(file: string, name: string): number {
  // The child prints just its milliseconds, which Number reads despite the line break. With five
  // runs the median is the third smallest.
  const run = () => Number(execFileSync('node', ['tools/run/cold-run.mjs', file, name]));
  return median(Array.from({ length: coldRuns }, run));
}

async function* measureLogic(file: string): AsyncGenerator<BenchRow> {
  for (const { name, aim, cold, run } of (await load(file)) as readonly Benchmark[]) {
    const ms = cold ? measureColdMs(file, name) : await measureMs(run);
    yield { name, median: formatMs(ms), aim };
  }
}

async function* measurePages(file: string, bench: BrowserBench): AsyncGenerator<BenchRow> {
  // The file's default export is a function here, not a list: it takes the browser tools and
  // yields finished rows.
  yield* await (await load(file))(bench);
}

async function measureInBrowser(browserFiles: readonly string[]): Promise<void> {
  const executablePath = ensureBrowser();
  const profiles = mkdtempSync(join(tmpdir(), 'bench-'));
  const opened: BrowserContext[] = [];
  const addresses = new Map<BuildKind, string>();
  // Both builds are made and served before any page opens, whichever of them the files ask for.
  // Their addresses end without a slash, so a path given to open must begin with one.
  for (const kind of ['development', 'trial'] as const) {
    await buildApp(kind);
    addresses.set(kind, (await serveApp(kind)).address);
  }
  const bench: BrowserBench = {
    async open(path, build = 'development', { isNew = false } = {}) {
      // A private window keeps files in memory, and is far slower at it than a device is with its disk.
      const profile = mkdtempSync(join(profiles, 'profile-'));
      const context = await chromium.launchPersistentContext(profile, {
        executablePath,
        args: [...browserArguments],
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        locale: 'en-US',
      });
      opened.push(context);
      const page = context.pages()[0]!;
      // What runs these files calls it in every function that has a name.
      await page.addInitScript('globalThis.__name = (call) => call');
      // Scripts and slowing are set before goto, because init scripts only reach documents that
      // load after they were added.
      if (!isNew) await context.addInitScript(introducedScript);
      const devtools = await context.newCDPSession(page);
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowing });
      await page.goto(`${addresses.get(build)}${path}`);
      return page;
    },
    start: (restMs, read) =>
      measureLoneStart({
        address: `${addresses.get('trial')}/`,
        before: `globalThis.__name = (call) => call; ${introducedScript}`,
        slowing,
        restMs,
        read,
      }),
  };
  for (const file of browserFiles) await tellRowsOf(file, measurePages(file, bench));
  // Pages stay open until all files are done; the browsers must let go of their profiles before
  // the folder around them is removed.
  await Promise.all(opened.map((context) => context.close()));
  rmSync(profiles, { recursive: true, force: true });
}

for (const file of files.filter((path) => path.endsWith('.bench.ts')))
  await tellRowsOf(file, measureLogic(file));
const browserFiles = files.filter((path) => path.endsWith('.browser-bench.ts'));
if (browserFiles.length > 0) await measureInBrowser(browserFiles);
// Needed because the preview servers are never closed and would keep the process running, as could
// a benchmark that was given up.
process.exit();
