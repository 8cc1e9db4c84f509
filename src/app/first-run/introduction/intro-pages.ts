import { Notifier, ValueNotifier } from '#base/notifier.ts';

/** How long a page plays. */
export const timelineMs = 3200;
const controlsMs = 400;
/** What is typed on the first page is there by then, and the rest moves by itself. */
const nextIsBuiltMs = 2500;
/** From then on a page has shown all that is to be seen, and ends with a press of what it showed. */
const pressFromMs = [2800, 2300] as const;
const pressMs = 200;

const motion = { pageMs: timelineMs, switchMs: 400, startMs: 120 } as const;
const reducedMotion = { pageMs: 150, switchMs: 300, startMs: 150 } as const;

export type IntroStep = 'cast' | 'read_ask' | 'record';
export type IntroAction = 'shown' | 'next' | 'skipped' | 'entered';

/** A page waits for its turn, plays once, and then stands complete. */
export type PageRun = 'waiting' | 'running' | 'complete';

export interface IntroView {
  readonly page: number;
  /** The page that goes while another one comes. */
  readonly outgoing: number | undefined;
  /** The page whose last control is pressed before it goes. */
  readonly pressed: number | undefined;
  readonly runs: readonly PageRun[];
  /** As many of the first pages are there. */
  readonly builtCount: number;
  readonly hasControls: boolean;
  readonly isFinished: boolean;
}

interface IntroParts {
  readonly steps: readonly IntroStep[];
  /** In milliseconds, and never backwards. */
  readonly now: () => number;
  readonly isReduced: () => boolean;
  readonly tell?: (step: IntroStep, action: IntroAction, seconds?: number) => void;
  /** Nothing moves until somebody goes on. */
  readonly onRest?: () => void;
  readonly onDone: () => void;
}

/** Who is where in the introduction. Whoever draws it calls `advance` on every frame. */
export class IntroPages {
  readonly view: ValueNotifier<IntroView>;
  /** Tells on every frame while anything moves. */
  readonly ticks = new Notifier();
  readonly #parts: IntroParts;
  readonly #startedMs: (number | undefined)[];
  #switchedMs = 0;
  #pressedMs = 0;
  #shownMs: number;

  constructor(parts: IntroParts) {
    this.#parts = parts;
    this.#startedMs = parts.steps.map(() => undefined);
    this.#shownMs = parts.now();
    this.view = new ValueNotifier<IntroView>({
      page: 0,
      outgoing: undefined,
      pressed: undefined,
      runs: parts.steps.map(() => 'waiting'),
      builtCount: 1,
      hasControls: false,
      isFinished: false,
    });
    parts.tell?.(parts.steps[0]!, 'shown');
  }

  get #motion() {
    return this.#parts.isReduced() ? reducedMotion : motion;
  }

  get isLast(): boolean {
    return this.view.value.page === this.#parts.steps.length - 1;
  }

  /** Where a page is in its own time, from 0 to 3200. */
  msOf(page: number): number {
    if (this.view.value.runs[page] === 'complete') return timelineMs;
    const startedMs = this.#startedMs[page];
    if (startedMs === undefined) return 0;
    const passed = this.#parts.now() - startedMs;
    return passed >= this.#motion.pageMs ? timelineMs : passed;
  }

  /** The first page plays as soon as it has been drawn. */
  begin(): void {
    if (this.view.value.runs[0] === 'waiting') this.#start(0);
  }

  /** Does what has become due, and tells whether anything is still to come. */
  advance(): boolean {
    const now = this.#parts.now();
    if (this.view.value.pressed !== undefined && now - this.#pressedMs >= pressMs)
      this.goToPage(this.view.value.page + 1);
    if (this.view.value.outgoing !== undefined) {
      const passed = now - this.#switchedMs;
      if (passed >= this.#motion.startMs) this.#startWaiting();
      if (passed >= this.#motion.switchMs) this.#endSwitch();
    }
    const { page, runs, builtCount, hasControls, outgoing, pressed } = this.view.value;
    const ms = this.msOf(page);
    const isOver = runs[page] === 'running' && ms === timelineMs;
    const isNextDue = ms >= nextIsBuiltMs && builtCount === page + 1 && !this.isLast;
    if (isOver || isNextDue || (!hasControls && ms >= controlsMs))
      this.#change({
        ...(isOver && { runs: runs.with(page, 'complete') }),
        ...(isNextDue && { builtCount: builtCount + 1 }),
        hasControls: hasControls || ms >= controlsMs,
      });
    const isMoving = outgoing !== undefined || pressed !== undefined || ms < timelineMs;
    if (!isMoving) this.#parts.onRest?.();
    return isMoving;
  }

  /** A page that was seen before stands there complete. */
  goToPage(target: number): void {
    const { page, isFinished } = this.view.value;
    if (isFinished || target === page || !(target in this.#parts.steps)) return;
    this.#endSwitch();
    if (target > page) this.#tell('next');
    this.#shownMs = this.#parts.now();
    this.#switchedMs = this.#shownMs;
    this.#change({
      page: target,
      outgoing: page,
      pressed: undefined,
      builtCount: Math.max(this.view.value.builtCount, target + 1),
      hasControls: true,
    });
    this.#parts.tell?.(this.#parts.steps[target]!, 'shown');
  }

  /** After all has been seen, the page ends with a press of what it showed. */
  next(): void {
    const { page, outgoing, pressed, isFinished } = this.view.value;
    if (isFinished || pressed !== undefined) return;
    const fromMs = pressFromMs[page];
    const hasSeenAll = fromMs !== undefined && this.msOf(page) >= fromMs;
    if (this.isLast || !hasSeenAll || outgoing !== undefined || this.#parts.isReduced()) {
      this.goToPage(page + 1);
      return;
    }
    this.#pressedMs = this.#parts.now();
    this.#change({ pressed: page });
  }

  /** It goes in any case: whether it can be stored that it was seen is not waited for. */
  finish(action: 'skipped' | 'entered'): void {
    if (this.view.value.isFinished) return;
    this.#change({ isFinished: true, pressed: undefined });
    this.#tell(action);
    this.#parts.onDone();
  }

  #start(page: number): void {
    this.#startedMs[page] = this.#parts.now();
    this.#change({ runs: this.view.value.runs.with(page, 'running') });
  }

  #startWaiting(): void {
    const { page, runs } = this.view.value;
    if (runs[page] === 'waiting') this.#start(page);
  }

  #endSwitch(): void {
    const { outgoing, runs } = this.view.value;
    if (outgoing === undefined) return;
    this.#startWaiting();
    const now = this.view.value.runs;
    this.#change({
      outgoing: undefined,
      runs: runs[outgoing] === 'running' ? now.with(outgoing, 'complete') : now,
    });
  }

  #tell(action: IntroAction): void {
    const seconds = Math.floor((this.#parts.now() - this.#shownMs) / 1000);
    this.#parts.tell?.(this.#parts.steps[this.view.value.page]!, action, seconds);
  }

  #change(changed: Partial<IntroView>): void {
    this.view.value = { ...this.view.value, ...changed };
  }
}

const farEnough = 56;
const fastEnough = 600;

/** How many pages a sideways drag turns: in reading direction, 1 leads on and -1 back. */
export function pagesTurned(
  { way, velocity }: { readonly way: number; readonly velocity: number },
  isRightToLeft: boolean,
): -1 | 0 | 1 {
  const meant = Math.abs(way) >= farEnough ? way : Math.abs(velocity) >= fastEnough ? velocity : 0;
  if (meant === 0) return 0;
  return meant < 0 === !isRightToLeft ? 1 : -1;
}
