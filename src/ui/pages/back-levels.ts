import type { PageHistory } from '#platform/page-history.ts';
import { noteMove } from './whereabouts.ts';

/** Something that is open and that Back takes away: a page, a sheet, a picture over everything. */
export interface BackLevel {
  /** Asked to go; gives false when it stays, perhaps to ask the user something first. */
  leave(how: { readonly alreadyMoved: boolean }): boolean;
}

/** How long a busy browser may take to move: asked once more too early, it leaves the app. */
const moveTimeoutMs = 10_000;

/** Whether a move holds another one: the user may have gone the other way, or further, meanwhile. */
const covers = (steps: number, wanted: number): boolean =>
  Math.sign(steps) === Math.sign(wanted) && Math.abs(steps) >= Math.abs(wanted);

/**
 * Everything that is open, in the order in which Back takes it away, with one entry of the
 * browser's history for each. The phone's back, the browser's, Escape and a swipe all end here.
 */
export class BackLevels {
  readonly #history: PageHistory;
  readonly #levels: BackLevel[] = [];
  #depth: number;
  #furthest: number;
  /** Steps back that the browser was told to take and hasn't answered yet. */
  #moving: { readonly steps: number; readonly timer: ReturnType<typeof setTimeout> } | undefined;
  #settling: ReturnType<typeof setTimeout> | undefined;
  #stopWaiting: (() => void) | undefined;
  readonly #stopListening: () => void;

  /** A start opens again what was being written, and calls back after that. */
  constructor(history: PageHistory, afterStart: (call: () => void) => void) {
    this.#history = history;
    this.#depth = history.depth;
    this.#furthest = this.#depth;
    this.#stopListening = history.listen(({ depth, alreadyMoved }) =>
      this.#arrive(depth, alreadyMoved),
    );
    // After a reload there are entries of pages that are no longer open. One that opens again takes
    // its own: it could add none before the first touch, and Back would leave the app.
    afterStart(() => this.#settleSoon());
  }

  get count(): number {
    return this.#levels.length;
  }

  open(level: BackLevel): void {
    this.#levels.push(level);
    this.#settleSoon();
    // A slow phone draws the page first, and Back must not leave the app meanwhile.
    queueMicrotask(() => {
      if (this.#depth < this.count) this.#settle();
    });
  }

  /** For a level that went by itself. */
  remove(level: BackLevel): void {
    const place = this.#levels.lastIndexOf(level);
    if (place < 0) return;
    this.#levels.splice(place, 1);
    this.#settleSoon();
  }

  /** Takes the top level away; false when nothing is open. */
  back(alreadyMoved = false): boolean {
    const top = this.#levels.at(-1);
    if (!top) return false;
    noteMove();
    if (top.leave({ alreadyMoved })) this.remove(top);
    return true;
  }

  dispose(): void {
    this.#stopListening();
    this.#stopWaiting?.();
    this.#endMove();
    clearTimeout(this.#settling);
  }

  #arrive(depth: number, alreadyMoved: boolean): void {
    let steps = this.#depth - depth;
    this.#depth = depth;
    this.#furthest = Math.max(this.#furthest, depth);
    if (this.#moving && covers(steps, this.#moving.steps)) {
      steps -= this.#moving.steps;
      this.#endMove();
    }
    if (steps !== 0) {
      const left = Math.max(0, this.count - steps);
      while (this.count > left) {
        const before = this.count;
        this.back(alreadyMoved);
        if (this.count >= before) break;
      }
      // What refused to go gets its own entry back, and its address with it.
      this.#go(Math.min(this.count, this.#furthest) - this.#depth);
    }
    this.#settleSoon();
  }

  #go(steps: number): void {
    if (steps === 0 || this.#moving) return;
    this.#history.go(steps);
    const timer = setTimeout(() => {
      this.#moving = undefined;
      this.#depth = this.#history.depth;
      this.#settleSoon();
    }, moveTimeoutMs);
    this.#moving = { steps: -steps, timer };
  }

  #endMove(): void {
    clearTimeout(this.#moving?.timer);
    this.#moving = undefined;
  }

  /** Waits a moment: often one thing closes only to make room for another. */
  #settleSoon(): void {
    this.#settling ??= setTimeout(() => {
      this.#settling = undefined;
      this.#settle();
    });
  }

  #settle(): void {
    if (this.#moving) return;
    this.#stopWaiting?.();
    this.#stopWaiting = undefined;
    if (this.#depth > this.count) {
      this.#go(this.count - this.#depth);
    } else if (this.#depth < this.count) {
      if (this.#history.wasTouched()) this.#addEntries();
      else this.#stopWaiting = this.#history.onNextTouch(() => this.#settleSoon());
    }
  }

  #addEntries(): void {
    while (this.#depth < this.count) {
      this.#history.push();
      this.#depth += 1;
    }
    this.#furthest = this.#depth;
  }
}
