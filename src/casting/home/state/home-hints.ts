import { type GuidanceEngine, guidanceOf } from '#guidance/guidance-engine.ts';
import type { HomeCore } from './home-core.ts';
import { showsMethodHint } from './home-guidance.ts';

/** What becomes of the hint under the plate: seen, followed, or sent away for the day. */
export class HomeHints {
  readonly #core: HomeCore;
  readonly #refresh: () => void;
  /** It has led away from the plate, and counts as dismissed when that comes to nothing. */
  #pendingGuidanceRule: string | undefined;
  /** Noted as seen since the screen has come to rest. */
  #seen: string | undefined;

  constructor(core: HomeCore, refresh: () => void) {
    this.#core = core;
    this.#refresh = refresh;
  }

  get engine(): GuidanceEngine {
    return guidanceOf(this.#core.services);
  }

  get #rule(): string {
    return this.#core.now.guidance.choice.rule;
  }

  /** The screen is at rest, and whoever looks reads the hint. */
  noteSeen(): void {
    const { isAwake, now } = this.#core;
    if (!isAwake) return;
    const { choice, context } = now.guidance;
    const seen = [context.todayKey, choice.rule, ...choice.modifiers].join();
    if (seen === this.#seen) return;
    this.#seen = seen;
    this.engine.recordImpression(choice, { isHidden: showsMethodHint(now) });
  }

  /** Something lies over it; when that goes, it is seen once more. */
  noteCovered(): void {
    this.#seen = undefined;
  }

  /** The hint's own button leads on. */
  follow(): void {
    this.#pendingGuidanceRule = this.#rule === 'R0' ? undefined : this.#rule;
  }

  /** The way has led to a sign, or is long forgotten. */
  forget(): void {
    this.#pendingGuidanceRule = undefined;
  }

  /** Back at the plate without anything come of it. */
  leave(): void {
    const rule = this.#pendingGuidanceRule;
    this.forget();
    if (rule === undefined || rule !== this.#rule) return;
    this.engine.recordDismiss(rule);
    this.#refresh();
  }

  /** The hint's words were followed; tells which they were. */
  noteTap(): string {
    const rule = this.#rule;
    this.engine.recordTap(rule);
    return rule;
  }

  hideForToday(): void {
    this.engine.recordDismiss(this.#rule);
    this.#refresh();
  }
}
