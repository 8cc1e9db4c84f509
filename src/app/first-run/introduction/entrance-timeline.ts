import { createContext, useContext, useLayoutEffect, useRef, useState } from 'react';
import type { Listenable } from '#base/notifier.ts';
import { type CubicCurve, cubic, easeInOut, easeOut, linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { type PageRun, timelineMs } from './intro-pages.ts';

/** Sheets and phones that come from below. */
export const quick = cubic(0.05, 0.7, 0.1, 1);

/** What happens to the elements that a selector finds, in the time of their page. */
export interface Cue {
  readonly of: string;
  readonly kind: 'entrance' | 'tap' | 'ambient';
  /** The first element's; each after it begins so much later. */
  readonly fromMs: number;
  readonly eachMs?: number;
  readonly durationMs: number;
  readonly curve: CubicCurve;
  readonly frames: Keyframe[];
  /** Of the light that lies over the element. */
  readonly glow?: boolean;
  /** Also when the page is left after all has been seen. */
  readonly onLeave?: boolean;
}

type Window = readonly [fromMs: number, toMs: number];

interface EntranceLook {
  readonly curve?: CubicCurve;
  readonly eachMs?: number;
  /** Where it comes from, in pixels to the right and downward. */
  readonly dx?: number;
  readonly dy?: number;
  readonly scale?: number;
  readonly turn?: number;
}

export function timelineEntrance(
  of: string,
  [fromMs, toMs]: Window,
  { curve = easeOut, eachMs = 0, dx = 0, dy = 0, scale = 1, turn = 0 }: EntranceLook = {},
): Cue {
  const from: Keyframe = {
    opacity: 0,
    ...((dx !== 0 || dy !== 0) && { translate: `${dx}px ${dy}px` }),
    ...(scale !== 1 && { scale: `${scale}` }),
    ...(turn !== 0 && { rotate: `${turn}rad` }),
  };
  return {
    of,
    kind: 'entrance',
    fromMs,
    eachMs,
    durationMs: Math.min(toMs, timelineMs) - fromMs,
    curve,
    frames: [from, {}],
  };
}

const leaveMs = 240;

interface TapLook {
  readonly pressedScale?: number;
  readonly onLeave?: boolean;
}

/** Makes a control look as if somebody touched it. Without a window that is only when the page goes. */
export function demoTapGlow(
  of: string,
  window: Window | undefined,
  { pressedScale = 0.94, onLeave = false }: TapLook = {},
): readonly Cue[] {
  const [fromMs, toMs] = window ?? [timelineMs, timelineMs + leaveMs];
  const tap = { of, kind: 'tap', fromMs, durationMs: toMs - fromMs, curve: linear } as const;
  const frames = (pressed: Keyframe): Keyframe[] => [
    { easing: easeOut.css },
    { ...pressed, offset: 0.4, easing: easeInOut.css },
    {},
  ];
  return [
    // A property of its own: two movements of one property can't go on while the page is busy.
    { ...tap, onLeave, frames: frames({ transform: `scale(${pressedScale})` }) },
    { ...tap, onLeave, glow: true, frames: frames({ opacity: 0.9 }) },
  ];
}

/** Swells and ebbs, again and again, from a moment on. */
export const breathingPulse = (
  of: string,
  { fromMs, seconds, swollen }: { fromMs: number; seconds: number; swollen: Keyframe },
): Cue => ({
  of,
  kind: 'ambient',
  fromMs,
  durationMs: seconds * 1000,
  curve: linear,
  frames: [{ easing: easeInOut.css }, { ...swollen, easing: easeInOut.css }, {}],
});

/** Turns on and on, a full turn in so many seconds, backwards if they are negative. */
export const ringSpin = (of: string, seconds: number): Cue => ({
  of,
  kind: 'ambient',
  fromMs: 0,
  durationMs: Math.abs(seconds) * 1000,
  curve: linear,
  frames: [{ rotate: '0turn' }, { rotate: `${Math.sign(seconds)}turn` }],
});

/** What goes on and on rests after an hour. */
const ambientMs = 3600_000;
const reducedMs = 150;

interface Played {
  readonly cue: Cue;
  readonly animation: Animation;
}

/** The time of one page of the introduction: everything on it moves by this one clock. */
export class EntranceTimeline {
  /** Tells on every frame while anything moves. */
  readonly ticks: Listenable;
  readonly #readMs: () => number;
  readonly #played = new Set<Played>();
  #run: PageRun = 'waiting';
  #isAmbientOn = true;

  constructor(ticks: Listenable, readMs: () => number) {
    this.ticks = ticks;
    this.#readMs = readMs;
  }

  get ms(): number {
    return this.#readMs();
  }

  setRun(run: PageRun): void {
    if (run === this.#run) return;
    this.#run = run;
    for (const played of this.#played) this.#follow(played);
  }

  /** Lets what goes on and on rest while nobody sees it. */
  setAmbient(isOn: boolean): void {
    if (isOn === this.#isAmbientOn) return;
    this.#isAmbientOn = isOn;
    for (const played of this.#played) if (played.cue.kind === 'ambient') this.#follow(played);
  }

  /** The page is left: its last control is pressed. */
  press(): void {
    for (const { cue, animation } of this.#played) {
      if (!cue.onLeave) continue;
      animation.effect!.updateTiming({ delay: 0, duration: leaveMs });
      animation.currentTime = 0;
      animation.play();
    }
  }

  /** The call that comes back takes the elements out again. */
  play(root: HTMLElement, cues: readonly Cue[]): () => void {
    const own = cues.flatMap((cue) => {
      const elements = [...root.querySelectorAll<HTMLElement>(cue.of)];
      // Most of them are of other rooms, which don't know that they are looked for.
      if (elements.length === 0) console.warn(`The introduction finds no ${cue.of} to move`);
      return elements.flatMap((element, index) => {
        const animation = animate(element, cue, index);
        return animation ? { cue, animation } : [];
      });
    });
    for (const played of own) {
      this.#played.add(played);
      played.animation.currentTime = this.#readMs();
      this.#follow(played);
    }
    return () => {
      for (const played of own) {
        this.#played.delete(played);
        played.animation.cancel();
      }
    };
  }

  #follow({ cue: { kind }, animation }: Played): void {
    if (this.#run === 'waiting' || (kind === 'ambient' && !this.#isAmbientOn)) animation.pause();
    else if (this.#run === 'complete' && kind !== 'ambient') animation.finish();
    else if (animation.playState !== 'finished') animation.play();
  }
}

function animate(element: HTMLElement, cue: Cue, index: number): Animation | undefined {
  const { kind, fromMs, eachMs = 0, durationMs, curve, frames, glow } = cue;
  if (prefersReducedMotion())
    return kind === 'entrance'
      ? element.animate([{ opacity: 0 }, {}], { duration: reducedMs, fill: 'backwards' })
      : undefined;
  if (glow) element.dataset.tapped = '';
  return element.animate(frames, {
    delay: fromMs + index * eachMs,
    duration: durationMs,
    easing: curve.css,
    fill: 'backwards',
    iterations: kind === 'ambient' ? ambientMs / durationMs : 1,
    ...(glow && { pseudoElement: '::after' }),
  });
}

export const EntranceTimelineScope = createContext<EntranceTimeline | undefined>(undefined);

function useEntranceTimeline(): EntranceTimeline {
  const timeline = useContext(EntranceTimelineScope);
  if (!timeline) throw new Error('Only a page of the introduction has a timeline');
  return timeline;
}

/** Lets the elements inside follow their cues. */
export function useCues<Kind extends HTMLElement>(cues: readonly Cue[]) {
  const timeline = useEntranceTimeline();
  const ref = useRef<Kind>(null);
  useLayoutEffect(() => timeline.play(ref.current!, cues), [timeline, cues]);
  return ref;
}

/** What the page's time makes of something; drawn anew only when that changes. */
export function useTimelineValue<Value extends string | number | boolean>(
  valueAt: (ms: number) => Value,
): Value {
  const timeline = useEntranceTimeline();
  const [value, setValue] = useState(() => valueAt(timeline.ms));
  const latest = useRef(valueAt);
  latest.current = valueAt;
  useLayoutEffect(() => {
    const look = () => setValue(latest.current(timeline.ms));
    look();
    return timeline.ticks.listen(look);
  }, [timeline]);
  return value;
}

/** How many of these moments have passed, and how many of them had when the view came. */
export function useTimelineSteps(momentsMs: readonly number[]) {
  const passed = useTimelineValue(
    (ms) => momentsMs.filter((moment) => prefersReducedMotion() || ms >= moment).length,
  );
  const [firstSeen] = useState(passed);
  return { passed, isFresh: (step: number) => firstSeen <= step && step < passed };
}
