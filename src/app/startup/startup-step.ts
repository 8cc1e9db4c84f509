import type { Launch } from './launch.ts';
import type { StartupStage } from './startup-progress.ts';

interface StepWork {
  /**
   * `await`: the steps after it wait for its end. `start`: it goes on beside them, and what fails
   * in it is dropped.
   */
  readonly how: 'await' | 'start';
  readonly run: (launch: Launch) => unknown;
  /** The app can do without it: a failure is logged after these words, or quietly dropped. */
  readonly guard?: string;
  readonly outsideChina?: true;
}

/** A stage is seen in the start-up report, any other step only in the table. */
export type StartupStep = StepWork &
  ({ readonly stage: StartupStage; readonly how: 'await' } | { readonly name: string });

/** Takes a launch through its steps, one after the other; the first failure ends it. */
export async function runSteps(steps: readonly StartupStep[], launch: Launch): Promise<void> {
  for (const step of steps) {
    if (step.outsideChina && launch.zone === 'cn') continue;
    const ended = begin(step, launch).catch((error) => {
      if (step.how === 'await' && step.guard === undefined) throw error;
      if (step.guard) console.warn(`${step.guard}${error}`);
    });
    if (step.how === 'await') await ended;
  }
}

async function begin(step: StartupStep, launch: Launch): Promise<unknown> {
  const work = () => step.run(launch);
  return 'stage' in step ? launch.runStage(step.stage, work) : launch.run(step.name, work);
}
