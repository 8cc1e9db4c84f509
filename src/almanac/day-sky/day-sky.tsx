/*
 * Shows the sky on a canvas inside an element that acts as a slider over the minutes of a day.
 * Finger and keys don't touch the canvas or React state: they push the scrub controller, which the
 * SkyShow was handed when it was made. React state holds just the show and the moment last rested
 * at, from which the spoken slider value is built. Layout effects first make the show and then
 * hand it size, colours and days again whenever one of them changes.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { formatMinuteOfDay } from '#calendar/clock-reading.ts';
import { branches } from '#calendar/sexagenary.ts';
import { longDate, withOwnClockMark } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { horizontalDragRecognizer } from '#ui/gestures/drag-recognizers.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { motionDuration, useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import styles from './day-sky.module.css';
import type { ScrubDay, ScrubDays } from './scrub-day.ts';
import { SkyShow, type SkyTones } from './sky-show.ts';
import type { TimeScrubController } from './time-scrub-controller.ts';

interface DaySkyProps {
  readonly scrub: TimeScrubController;
  readonly days: ScrubDays;
  /** Where sky and ground meet, from the top. */
  readonly horizon: number;
  readonly tones: SkyTones;
}

/** The sky of the moment on show, to be pushed through the day by finger or keys. */
export function DaySky({ scrub, days, horizon, tones }: DaySkyProps) {
  const [box, size] = useSize<HTMLDivElement>();
  const canvas = useRef<HTMLCanvasElement>(null);
  const [show, setShow] = useState<SkyShow>();
  const text = useText();
  const stepwise = useReducedMotion();
  const palette = skinScenePalette(useSkin());
  const width = size?.width ?? 0;

  // A new controller or new tones need a new show, and the cleanup closes the old one. Setting
  // state in a layout effect renders again before the browser paints, and in that second pass the
  // effect below finds the show.
  useLayoutEffect(() => {
    const made = new SkyShow(canvas.current!, scrub, tones);
    setShow(made);
    return () => made.close();
  }, [scrub, tones]);
  useLayoutEffect(() => {
    // The width is 0 until the box has been measured, so 390 stands in until then. It takes ||
    // here, since ?? would let the 0 through.
    scrub.stripWidth = width || 390;
    show?.show({ width, horizon, palette, stepwise, days });
  }, [scrub, show, width, horizon, palette, stepwise, days]);
  useEffect(() => pushByFinger(box.current!, scrub), [box, scrub]);
  useEffect(() => {
    const fade = (from: number, durationMs: number) =>
      canvas.current?.animate([{ opacity: from }, { opacity: 1 }], motionDuration(durationMs));
    fade(0, 240);
    // The stop function that listen returns becomes the effect's cleanup, so an old controller no
    // longer sets off fades.
    return scrub.leapt.listen(() => fade(0.4, 150));
  }, [scrub]);

  const moment = useRestingMoment(scrub);
  const spoken = momentText(text, moment, days.on(moment.dayNumber));
  return (
    <div
      ref={box}
      className={styles.sky}
      role="slider"
      tabIndex={0}
      aria-label={text('pickerTimeLabel')}
      aria-valuemin={0}
      aria-valuemax={24 * 60}
      aria-valuenow={moment.minute}
      aria-valuetext={
        moment.isNewDay ? `${longDate(text, days.on(moment.dayNumber).date)}, ${spoken}` : spoken
      }
      data-testid="day-sky-canvas"
      onKeyDown={(event) => pushByKey(event, scrub)}
      onKeyUp={() => scrub.endDrag()}
      onBlur={() => scrub.endDrag()}
    >
      <canvas ref={canvas} className={styles.canvas} />
    </div>
  );
}

interface SpokenMoment {
  readonly minute: number;
  readonly dayNumber: number;
  /**
   * True when this rest is on another day than the rest before it, which makes the spoken value
   * begin with the date. The next change of minute within that day sets it back to false.
   */
  readonly isNewDay: boolean;
}

/** The moment where the sky last rested. */
function useRestingMoment(scrub: TimeScrubController): SpokenMoment {
  const [moment, setMoment] = useState<SpokenMoment>({
    minute: Math.floor(scrub.minute),
    dayNumber: scrub.dayNumber.value,
    isNewDay: false,
  });
  useEffect(() => {
    const look = () => {
      // While the sky moves nothing is stored, so a drag across hundreds of minutes causes no
      // render here and no stream of spoken values.
      if (!scrub.atRest.value) return;
      const minute = Math.floor(scrub.minute);
      const dayNumber = scrub.dayNumber.value;
      setMoment((last) => {
        const isNewDay = dayNumber !== last.dayNumber;
        // Handing back the same object tells React that nothing changed, so a second call for the
        // same moment costs no new render.
        return isNewDay || minute !== last.minute ? { minute, dayNumber, isNewDay } : last;
      });
    };
    // Both are needed: the moment can change while the sky stays at rest, and the sky can come to
    // rest without the moment changing again.
    const stops = [scrub.listen(look), scrub.atRest.listen(look)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [scrub]);
  return moment;
}

/** 08:00, 辰时 */
function momentText(text: Text, { minute }: SpokenMoment, { scale }: ScrubDay): string {
  // On the even scale minute 480 is hour 8, the last start not after it is 7 at place 4, and that
  // gives 辰. A minute that lies in no double-hour falls back to the first mark.
  const mark = scale.marks[scale.markAt(minute) ?? 0];
  const time = withOwnClockMark(text, formatMinuteOfDay(minute));
  return mark ? `${time}, ${doubleHourOfBranch(text, branches.indexOf(mark.branch))}` : time;
}

function pushByFinger(element: HTMLElement, scrub: TimeScrubController): () => void {
  // The x of a move is counted from the start of the drag, but dragBy wants the step since the
  // last move: x of 10 and then 14 become steps of 10 and 4.
  let last = 0;
  const stop = trackDrag(element, {
    accept: horizontalDragRecognizer(),
    onDown: () => scrub.catch(),
    onStart: () => {
      last = 0;
      scrub.beginDrag();
    },
    onMove: ({ x }) => {
      scrub.dragBy(x - last);
      last = x;
    },
    onEnd: ({ velocity, dragged }) => {
      // Called for a touch that never became a drag too, because onDown has already caught the sky
      // by then. The log alone asks whether it was dragged.
      scrub.endDrag(velocity.x);
      if (dragged) logFeatureUse('day_hour_scrub', 'drag');
    },
  });
  return () => {
    stop();
    // A tablet that is turned shows another sky, which no finger holds.
    scrub.endDrag();
  };
}

const keys: Readonly<Record<string, (scrub: TimeScrubController) => void>> = {
  ArrowRight: (scrub) => scrub.pushByKey(1),
  ArrowUp: (scrub) => scrub.pushByKey(1),
  ArrowLeft: (scrub) => scrub.pushByKey(-1),
  ArrowDown: (scrub) => scrub.pushByKey(-1),
  PageUp: (scrub) => scrub.stepDay(1),
  PageDown: (scrub) => scrub.stepDay(-1),
  Home: (scrub) => scrub.goToNow(),
};

function pushByKey(event: KeyboardEvent, scrub: TimeScrubController): void {
  const act = keys[ownKey(event)];
  if (!act) return;
  // Comes before the check for repeats, so that a held PageDown that is ignored below doesn't
  // scroll the page instead.
  event.preventDefault();
  const isJump = !event.key.startsWith('Arrow');
  // A key held down goes from day to day, but doesn't hurry.
  if (event.repeat && isJump && !scrub.atRest.value) return;
  act(scrub);
}
