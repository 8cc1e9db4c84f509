/*
 * Walks the steps in order: awaited ones hold up those after them, the others run alongside.
 */
import type { Launch } from './launch.ts';
import { type StartupStep, startupSteps } from './startup-steps.tsx';

/** Takes the start through its steps; the first failure ends it. */
export async function runStartup(
  launch: Launch,
  steps: readonly StartupStep[] = startupSteps,
): Promise<void> {
  for (const step of steps) {
    if (step.outsideChina && launch.zone === 'cn') continue;
    const work = async () => {
      if ('stage' in step) return launch.runStage(step.stage, () => step.run(launch));
      return launch.run(step.name, () => step.run(launch));
    };
    const guarded = work().catch((error) => {
      // Only an awaited step without a guard passes its error on and so ends the loop. A guard
      // with words logs it; otherwise it is dropped.
      if (step.guard === undefined && step.how === 'await') throw error;
      if (step.guard) console.warn(`${step.guard}${error}`);
    });
    if (step.how === 'await') await guarded;
  }
}
