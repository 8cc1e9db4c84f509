import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ensureBrowser } from './browser.ts';
import { type Outcome, runProgram, step } from './steps.ts';

async function check(program: string, ...options: string[]): Promise<Outcome> {
  const { ok, output } = await runProgram(program, options);
  return { passed: ok ? 1 : 0, failed: ok ? 0 : 1, output };
}

interface ToldTest {
  readonly fullName: string;
  readonly status: string;
  readonly failureMessages: readonly string[];
}

/** What failed at first and passed then may be a race that only a busy machine meets. */
function tellSecondTries(files: readonly { readonly assertionResults: readonly ToldTest[] }[]) {
  for (const { fullName, status, failureMessages } of files.flatMap(
    (file) => file.assertionResults,
  ))
    if (status === 'passed' && failureMessages.length > 0)
      console.log(`at the second try only: ${fullName}\n${failureMessages.join('\n')}`);
}

const reports = mkdtempSync(join(tmpdir(), 'tessavel-test-'));

/** One project of the tests, counted test by test. */
async function tests(project: string, ...options: string[]): Promise<Outcome> {
  const report = join(reports, `${project}.json`);
  const { ok, output } = await runProgram('vitest', [
    'run',
    `--project=${project}`,
    '--reporter=dot',
    '--reporter=json',
    `--outputFile.json=${report}`,
    ...options,
  ]);
  // Without an app there are no walks, and no report of any.
  if (!existsSync(report)) return { passed: 0, failed: 1, output };
  const counts = JSON.parse(readFileSync(report, 'utf8'));
  tellSecondTries(counts.testResults);
  const failed: number = counts.numFailedTests;
  return { passed: counts.numPassedTests, failed: ok ? 0 : Math.max(failed, 1), output };
}

process.env.CHROMIUM = ensureBrowser();

const together = await Promise.all([
  step('types', () => check('tsc', '--noEmit')),
  step('lint', () => check('biome', 'check', '--error-on-warnings')),
  step('logic', () => tests('logic')),
  // Each walk has a browser of its own, and the logic is tested meanwhile.
  step('walk', () => tests('walk', '--maxWorkers=50%')),
]);
// These look at movement and sound as they happen, so they have the machine to themselves.
const outcomes = [...together, await step('browser', () => tests('browser'))];
rmSync(reports, { recursive: true });

const sum = (count: 'passed' | 'failed') =>
  outcomes.reduce((total, outcome) => total + outcome[count], 0);
console.log(`\n${sum('passed')} passed, ${sum('failed')} failed`);
process.exitCode = sum('failed') > 0 ? 1 : 0;
