import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import { afterStart } from '#platform/spare-time.ts';
import { runStartupStage, type StartupProgress, type StartupStage } from './startup-progress.ts';

/** Holds up, slows or fails a step by its name; for people who want to see what then happens. */
export type StartupFault = (step: string) => Promise<void> | undefined;

interface LaunchParts {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly progress: StartupProgress;
  /** The files of the home screen. */
  readonly firstPage: Promise<unknown>;
  readonly faultAt?: StartupFault;
  /** Treats the earlier records of every account scope as missing. */
  readonly blockScopes?: boolean;
}

/** Begins what a later step waits for: that one hears of a failure, which is handled until then. */
export function ahead<T>(work: Promise<T>): Promise<T> {
  work.catch(() => {});
  return work;
}

type Work<T> = () => T | Promise<T>;

/** One start of the app: what it was given, and the ways in which its steps run. */
export class Launch {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly progress: StartupProgress;
  readonly firstPage: Promise<unknown>;
  readonly blockScopes: boolean;
  readonly #faultAt: StartupFault;

  constructor(parts: LaunchParts) {
    this.platform = parts.platform;
    this.zone = parts.zone;
    this.progress = parts.progress;
    this.firstPage = parts.firstPage;
    this.blockScopes = parts.blockScopes ?? false;
    this.#faultAt = parts.faultAt ?? (() => undefined);
  }

  /** The app can't do without it: a failure ends the start. */
  async step<T>(name: string, work: Work<T>): Promise<T> {
    const start = performance.now();
    await this.#faultAt(name);
    const result = await work();
    performance.measure(name, { start });
    return result;
  }

  /** A step that is seen in the start-up report. */
  stage<T>(stage: StartupStage, work: Work<T>): Promise<T> {
    return runStartupStage(stage, this.progress, () => this.step(stage, work));
  }

  /** The app can do without it: a failure is logged after these words, or quietly dropped. */
  async attempt<T>(name: string, words: string, work: Work<T>): Promise<T | undefined> {
    try {
      return await this.step(name, work);
    } catch (error) {
      if (words) console.warn(`${words}${error}`);
      return undefined;
    }
  }

  /** Goes on beside the steps after it, and what fails in it is dropped. */
  start(name: string, work: Work<unknown>): void {
    void this.attempt(name, '', work);
  }

  /** The same once the first screen stands, which is to share neither network nor time with it. */
  later(name: string, work: Work<unknown>): void {
    afterStart(() => this.start(name, work));
  }
}
