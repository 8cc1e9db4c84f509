import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useMemo,
  useReducer,
  useRef,
  useState,
} from 'react';
import type { Listenable } from '#base/notifier.ts';
import { useServices } from '#services/use-services.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import type { Point } from '#ui/gestures/track-drag.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion, useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playSettleCue, playTickCue } from '#ui/sound/play-cues.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './ring.module.css';
import { RingCanvas } from './ring-canvas.tsx';
import { RingChoice } from './ring-choice.ts';
import { RingController } from './ring-controller.ts';
import { followFinger } from './ring-fingers.ts';
import { angleForPlace, type RingPlaces } from './ring-places.ts';
import type { RingPainterClass } from './ring-show.ts';
import { judgeDevice, ringTuning, turnsRingsSlowly } from './ring-tuning.ts';

/** What every ring is told by its page, whatever lies on it. */
export interface RingSettings {
  /** The width of its box, in logical pixels. */
  readonly side: number;
  /** Turns with a drag in any direction, where nothing around it scrolls. */
  readonly isFree?: boolean;
  /** Brings a ring that still turns to rest, as when its page begins to scroll. */
  readonly halts?: Listenable;
  readonly testId?: string;
}

/** A ring in motion, for what lies on it. */
export interface TurningRing {
  readonly ring: RingController;
  readonly choice: RingChoice;
}

interface RingViewProps<Shown> extends RingSettings {
  readonly places: RingPlaces;
  /** The place that the page wants at the top. */
  readonly place: number;
  /** Begins elsewhere and turns to the place by itself. */
  readonly opensTurning?: boolean;
  readonly Painter: RingPainterClass<Shown>;
  readonly shown: (place: number) => Shown;
  readonly moving?: readonly Listenable[];
  readonly label: string;
  /** What a screen reader says of a place. */
  readonly spoken: (place: number) => string;
  readonly onChoice: (place: number) => void;
  readonly onInteraction?: ((active: boolean, place: number) => void) | undefined;
  readonly onTap: (point: Point, turning: TurningRing) => void;
  /** Does what a tap on the chosen place does. */
  readonly onEnter: (place: number) => void;
  readonly middle?: (place: number, identity: number) => ReactNode;
  /** Controls on the ring. */
  readonly children?: (turning: TurningRing) => ReactNode;
}

const openingDelayMs = 260;

const stepsOfKey = ({ leap }: RingPlaces): Readonly<Record<string, number>> => ({
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
  PageUp: leap,
  PageDown: -leap,
});

/** A ring to turn by finger and by keys. What lies on it is its painter's. */
export function RingView<Shown>(props: RingViewProps<Shown>) {
  const { places, place, side, opensTurning = false, halts, children } = props;
  const { sound } = useServices();
  const latest = useRef(props);
  latest.current = props;

  const [turning] = useState((): TurningRing => {
    const cues = {
      tick: (options: { haptic: boolean; intensity: number }) => playTickCue(sound, options),
      pulse: () => sound.selectionHaptic(),
      settle: () => playSettleCue(sound),
    };
    const turns = opensTurning && !prefersReducedMotion();
    const angle = turns ? places.spec.offset : angleForPlace(places, place, 0);
    const ring = new RingController(places.spec, { angle, cues, tuning: ringTuning() });
    return { ring, choice: new RingChoice(ring, places, place) };
  });
  const { ring, choice } = turning;

  const reduced = useReducedMotion();
  const slow = useValue(turnsRingsSlowly);
  // biome-ignore lint/correctness/useExhaustiveDependencies: both are asked for by the tuning
  useEffect(() => {
    ring.tuning = ringTuning();
  }, [ring, reduced, slow]);

  useEffect(() => {
    choice.reports = {
      onChoice: (place) => latest.current.onChoice(place),
      onInteraction: (active, place) => latest.current.onInteraction?.(active, place),
    };
    return () => {
      choice.reports = {};
      ring.stop();
    };
  }, [ring, choice]);

  useEffect(() => choice.follow(place), [choice, place]);
  useEffect(() => halts?.listen(() => choice.halt()), [halts, choice]);
  useEffect(() => {
    const timer = setTimeout(() => choice.resume(), openingDelayMs);
    return () => clearTimeout(timer);
  }, [choice]);

  const touch = useRef<HTMLDivElement>(null);
  useEffect(
    () =>
      followFinger(touch.current!, {
        ring,
        choice,
        places,
        isFree: () => latest.current.isFree ?? false,
        onTurn: judgeDevice,
        onTap: (point) => latest.current.onTap(point, { ring, choice }),
        onClick: () => latest.current.onEnter(choice.place),
      }),
    [ring, choice, places],
  );

  const onKeyDown = (event: KeyboardEvent) => {
    const key = ownKey(event);
    const steps = stepsOfKey(places)[key];
    if (key === 'Home') choice.pick(0);
    else if (key === 'End') choice.pick(places.count - 1);
    else if (steps !== undefined) choice.pickNext(steps);
    else if (key !== 'Enter' && key !== ' ') return;
    else if (!event.repeat) props.onEnter(choice.place);
    event.preventDefault();
  };

  const spokenPlace = useRestingPlace(turning);
  const { shown, moving } = props;
  const all = useMemo(() => [ring, choice, ...(moving ?? [])], [ring, choice, moving]);
  const reach = (places.reach / places.units) * side;
  return (
    <div
      className={styles.ring}
      style={{ inlineSize: side, blockSize: side }}
      data-testid={props.testId}
    >
      <RingCanvas
        Painter={props.Painter}
        side={side}
        units={places.units}
        pose={() => ring}
        shown={() => shown(choice.place)}
        moving={all}
      />
      <div
        ref={touch}
        role="slider"
        tabIndex={0}
        aria-label={props.label}
        aria-valuemin={1}
        aria-valuemax={places.count}
        aria-valuenow={spokenPlace + 1}
        aria-valuetext={props.spoken(spokenPlace)}
        className={styles.touch}
        style={{ inset: side / 2 - reach }}
        onKeyDown={onKeyDown}
      />
      {props.middle && <Middle turning={turning}>{props.middle}</Middle>}
      {children?.(turning)}
    </div>
  );
}

/** The place that was at the top when the ring last stood still. */
function useRestingPlace({ ring, choice }: TurningRing): number {
  const [place, setPlace] = useState(choice.place);
  useEffect(
    () =>
      choice.listen(() => {
        if (ring.phase === 'idle') setPlace(choice.place);
      }),
    [ring, choice],
  );
  return place;
}

interface MiddleProps {
  readonly turning: TurningRing;
  /** The identity changes with a name that comes alone, and not with those that rush by. */
  readonly children: (place: number, identity: number) => ReactNode;
}

/** Nobody reads more names than that from a ring that spins. */
const leastNameMs = 80;

/** What is written inside the ring, at most a few times a second. The slider says it aloud. */
function Middle({ turning: { ring, choice }, children }: MiddleProps) {
  const element = useRef<HTMLDivElement>(null);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const identity = useRef(0);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let lastMs = 0;
    const update = () => {
      timer = undefined;
      lastMs = performance.now();
      redraw();
    };
    const stop = choice.listen(() => {
      if (ring.phase === 'animating') identity.current += 1;
      const waitMs = lastMs + leastNameMs - performance.now();
      if (waitMs <= 0) update();
      else timer ??= setTimeout(update, waitMs);
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [ring, choice]);

  useEffect(() => {
    let shown = 0;
    const follow = () => {
      const emphasis = ring.layerEmphasis('center');
      if (!element.current || emphasis === shown) return;
      shown = emphasis;
      element.current.style.scale = `${ring.layerScale('center')}`;
      element.current.style.opacity = `${1 - 0.15 * emphasis}`;
    };
    return ring.listen(() => drawThisFrame(follow));
  }, [ring]);

  return (
    <div ref={element} className={styles.middle} aria-hidden>
      {children(choice.place, identity.current)}
    </div>
  );
}
