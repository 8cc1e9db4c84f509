/*
 * Plays the trial once for each seed and expects no faults at its end. Its settings come from the
 * TRIAL environment variable, read like a query string, with defaults for what is not given. When
 * a run has faults and `shorten` is set, the plan is cut down first, and the log of that shorter
 * run is shown.
 */
import { expect, test, vi } from 'vitest';
import { runTrial, type TrialPlan } from './trial.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const wishes = new URLSearchParams(process.env.TRIAL);
const listOf = (name: string, otherwise = '') =>
  (wishes.get(name) ?? otherwise).split(',').filter(Boolean);
const steps = Array.from({ length: Number(wishes.get('steps') ?? 400) }, (_, step) => step);
const without = new Set(listOf('without'));

/** Leaves out steps for as long as something is still lost. */
async function shortened(plan: TrialPlan): Promise<TrialPlan> {
  let short = plan;
  // From 400 steps the cuts are 200, 100, 50, 25, 12, 6, 3 and 1 long.
  for (let length = Math.ceil(plan.steps.length / 2); length >= 1; length = Math.floor(length / 2))
    for (let start = 0; start < short.steps.length; ) {
      const fewer = { ...short, steps: short.steps.toSpliced(start, length) };
      // After a cut that is kept, `start` stays, because the steps behind have moved up to it.
      if ((await runTrial(fewer)).faults.length > 0) short = fewer;
      else start += length;
    }
  return short;
}

test.each(listOf('seeds', 'rain,snow,hail'))(
  'nothing is lost between two devices: %s',
  async (seed) => {
    const plan = { seed, steps, allows: (act: string) => !without.has(act) };
    let { faults, log } = await runTrial(plan);
    if (faults.length > 0 && wishes.has('shorten'))
      ({ faults, log } = await runTrial(await shortened(plan)));
    expect(faults, log.slice(-80).join('\n')).toEqual([]);
  },
);
