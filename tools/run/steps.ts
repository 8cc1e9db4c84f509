import { spawn } from 'node:child_process';

export interface Outcome {
  readonly passed: number;
  readonly failed: number;
  /** What to show when something failed. */
  readonly output: string;
}

interface Ended {
  readonly ok: boolean;
  readonly output: string;
}

/** Runs a program of the project's packages to its end, keeping what it prints. */
export function runProgram(name: string, options: readonly string[]): Promise<Ended> {
  return new Promise((resolve, reject) => {
    const child = spawn(`node_modules/.bin/${name}`, options, {
      stdio: ['ignore', 'pipe', 'pipe'],
      env: { ...process.env, FORCE_COLOR: process.stdout.isTTY ? '1' : '0' },
    });
    let output = '';
    const keep = (text: string) => {
      output += text;
    };
    child.stdout.setEncoding('utf8').on('data', keep);
    child.stderr.setEncoding('utf8').on('data', keep);
    child.on('error', reject);
    child.on('close', (code) => resolve({ ok: code === 0, output }));
  });
}

/** Says how a step went, at once, and gives its outcome; a step that breaks counts as failed. */
export async function step(name: string, work: () => Promise<Outcome>): Promise<Outcome> {
  const startedMs = performance.now();
  const outcome = await work().catch((error) => ({ passed: 0, failed: 1, output: String(error) }));
  const seconds = ((performance.now() - startedMs) / 1000).toFixed(1);
  console.log(`${outcome.failed > 0 ? 'FAILED' : 'ok    '}  ${name.padEnd(14)} ${seconds} s`);
  if (outcome.failed > 0) console.log(`\n${outcome.output.trim()}\n`);
  return outcome;
}
