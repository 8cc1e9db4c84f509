import { isStartingAnew } from './hand-over.ts';

export interface HistoryMove {
  /** How many entries of the app stand below the one that shows now. */
  readonly depth: number;
  /** The phone's own swipe has already moved the picture. */
  readonly alreadyMoved: boolean;
}

/** The browser's list of visited entries, as far as the app added them. */
export interface PageHistory {
  readonly depth: number;
  push(): void;
  /** Answered by a move, some moments later. */
  go(steps: number): void;
  listen(onMove: (move: HistoryMove) => void): () => void;
  /** Browsers pass over an entry that was added without a touch. */
  wasTouched(): boolean;
  /** Calls once, at the next touch or key. */
  onNextTouch(call: () => void): () => void;
}

const mark = 'tessavelDepth';

const depthIn = (state: unknown): number => {
  const depth = (state as Record<string, unknown> | null)?.[mark];
  return typeof depth === 'number' && depth > 0 ? depth : 0;
};

/** To the page that was open in this tab before the app; without one, nothing happens. */
export const leaveApp = (): void => history.go(-depthIn(history.state) - 1);

const touches = ['pointerup', 'click', 'keydown'] as const;

export const browserPageHistory: PageHistory = {
  get depth() {
    return depthIn(history.state);
  },
  push() {
    history.pushState({ ...history.state, [mark]: depthIn(history.state) + 1 }, '');
  },
  go(steps) {
    // Browsers would call off the new start, and stay on the page that needs it.
    if (!isStartingAnew()) history.go(steps);
  },
  listen(onMove) {
    const report = (event: PopStateEvent) =>
      onMove({
        depth: depthIn(event.state),
        alreadyMoved: event.hasUAVisualTransition === true,
      });
    addEventListener('popstate', report);
    return () => removeEventListener('popstate', report);
  },
  wasTouched: () => navigator.userActivation?.isActive ?? true,
  onNextTouch(call) {
    const stop = () => {
      for (const name of touches) removeEventListener(name, heed, true);
    };
    const heed = () => {
      stop();
      call();
    };
    for (const name of touches) addEventListener(name, heed, true);
    return stop;
  },
};
