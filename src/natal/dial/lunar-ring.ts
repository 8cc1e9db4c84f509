import { clamp, lerp } from '#base/numbers.ts';
import { cubic } from '#ui/motion/curves.ts';
import type { LunarSpan } from './year-calendar.ts';

const morphMs = 320;
const morphCurve = cubic(0.32, 0.04, 0.12, 1);

/** The lunar months on the plate, which move when another year is set. */
export class LunarRing {
  #spans: readonly LunarSpan[];
  #morph: { readonly from: readonly LunarSpan[]; readonly startMs: number } | undefined;
  #goal: readonly LunarSpan[];

  constructor(spans: readonly LunarSpan[]) {
    this.#spans = spans;
    this.#goal = spans;
  }

  get spans(): readonly LunarSpan[] {
    return this.#spans;
  }

  get isIdle(): boolean {
    return !this.#morph;
  }

  showAt(spans: readonly LunarSpan[]): void {
    this.#spans = spans;
    this.#morph = undefined;
  }

  /** The months of both years glide from their old places to their new ones; the others fade. */
  goTo(spans: readonly LunarSpan[], nowMs: number): void {
    this.#morph = { from: this.#spans, startMs: nowMs };
    this.#goal = spans;
  }

  step(nowMs: number): void {
    if (!this.#morph) return;
    const { from, startMs } = this.#morph;
    const share = clamp((nowMs - startMs) / morphMs, 0, 1);
    if (share === 1) this.showAt(this.#goal);
    else this.#spans = morphedSpans(from, this.#goal, morphCurve(share));
  }
}

export function morphedSpans(
  from: readonly LunarSpan[],
  to: readonly LunarSpan[],
  share: number,
): readonly LunarSpan[] {
  const old = new Map(from.map((span) => [span.key, span]));
  const next = new Map(to.map((span) => [span.key, span]));
  const keys = [...new Set([...old.keys(), ...next.keys()])].sort(byPlace);
  let [oldEnd, nextEnd] = [0, 0];
  return keys.map((key) => {
    const [leaving, coming] = [old.get(key), next.get(key)];
    const before = leaving ?? { start: oldEnd, length: 0 };
    const after = coming ?? { start: nextEnd, length: 0 };
    oldEnd = before.start + before.length;
    nextEnd = after.start + after.length;
    const opacity = leaving && coming ? 1 : leaving ? 1 - share : Math.min(1.6 * share, 1);
    return {
      ...(coming ?? leaving)!,
      start: lerp(before.start, after.start, share),
      length: lerp(before.length, after.length, share),
      opacity,
    };
  });
}

/** "blank" lies before all months, and those of the year before come before the year's own. */
const placeOf = (key: string) => (key === 'blank' ? -9 : Number.parseInt(key, 10));
const byPlace = (a: string, b: string) => placeOf(a) - placeOf(b) || (a < b ? -1 : 1);
