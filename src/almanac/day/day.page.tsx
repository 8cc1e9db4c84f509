/*
 * Puts together the page of one day and decides how closely its parts follow the sky. The place
 * leads to the almanac, the almanac to the signs, and these to the scrub, so the hooks run in that
 * order. The scrub's own day number moves with the sky, while a settled copy feeds the title, the
 * navigation and the sections. Buttons, the preview and swipes all call stepDay, which moves the
 * scrub, and the new day comes back through the settled copy.
 */
import {
  memo,
  type RefObject,
  startTransition,
  useCallback,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { longDate } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DayArgs } from '#services/day-args.ts';
import { horizontalDragRecognizer } from '#ui/gestures/drag-recognizers.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { isShortWindow, isWideLayout } from '#ui/layout/device-layout.ts';
import {
  useDeviceLayout,
  useIsTabletopPosture,
  useIsWideLandscapeView,
} from '#ui/layout/use-device-layout.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useAfterRouteSettled, useMotionSettings } from '#ui/motion/activity.tsx';
import { statusBarTint } from '#ui/skin/status-bar.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import type { SkyTones } from '../day-sky/sky-show.ts';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';
import { AlmanacRows, DayNotes } from './almanac-rows.tsx';
import styles from './day.module.css';
import { DayContext, type ShownDay, useDay } from './day-context.ts';
import { createSkyTones, DayHeader, DayPane } from './day-header.tsx';
import { DayLine } from './day-line.tsx';
import { DayNavigation, NextDayPreview } from './day-navigation.tsx';
import { DoubleHours } from './double-hours.tsx';
import { Keepsakes } from './keepsakes.tsx';
import { Memories } from './memories.tsx';
import { NatalLine } from './natal-line.tsx';
import { SkySection } from './sky-section.tsx';
import { useDailySweep } from './use-daily-sweep.ts';
import { useDayAlmanac } from './use-day-almanac.ts';
import { useDayPlace } from './use-day-place.ts';
import { useScrub } from './use-scrub.ts';
import { useSignDays } from './use-sign-days.ts';

/** One day: its sky to be pushed through the hours, and below it what the almanac says. */
export default function DayPage({ date, backLabel, focusSignId }: DayArgs) {
  const place = useDayPlace();
  const almanac = useDayAlmanac(place);
  const signs = useSignDays(almanac);
  const scrub = useScrub(date, { almanac, signs, focusSignId });
  useDailySweep(scrub);
  const dayNumber = useSettledDay(scrub);
  const today = useValue(scrub.today);
  const scroller = useRef<HTMLDivElement>(null);
  // The function has to stay the same between renders: it is part of the context value, and
  // useDaySwipe would attach its drag tracking anew for each new one. The scroll to the top lets
  // the next day be read from its beginning.
  const stepDay = useCallback(
    (delta: number) => {
      scroller.current?.scrollTo({ top: 0 });
      scrub.stepDay(delta);
    },
    [scrub],
  );
  // A new object on each render would make all readers of the context render again. Sections is
  // among them, and its memo holds back changes of the parent only, not those of a context.
  const day = useMemo<ShownDay>(
    () => ({
      scrub,
      almanac,
      place,
      dayNumber,
      date: gregorianFromDayNumber(dayNumber),
      today,
      stepDay,
      focusSignId,
    }),
    [scrub, almanac, place, dayNumber, today, stepDay, focusSignId],
  );

  const form = useDayForm();
  // The tones are made here because the header and the status bar must share them; DayPane makes
  // its own.
  const [tones] = useState(createSkyTones);
  // In the split form the scroller holds no header to measure, so the status bar is left alone. On
  // leaving that form the tones go from undefined to an object, which also makes the effect run
  // again for the new scroller; a changed ref alone wouldn't.
  useStatusBar(scroller, form === 'split' ? undefined : tones);
  const text = useText();
  const header = {
    scrub,
    almanac,
    backLabel: typeof backLabel === 'string' ? backLabel : backLabel(text),
  };
  const navigation = <DayNavigation dayNumber={dayNumber} stepDay={stepDay} />;
  const sections = <Sections beside={form === 'split'} />;
  return (
    <DayContext value={day}>
      <DayTitle dayNumber={dayNumber} />
      {form === 'split' ? (
        <AdaptiveSplit
          kind="reading"
          first={<DayPane {...header}>{navigation}</DayPane>}
          second={
            <div ref={scroller} className={styles.scroller} data-testid="day-scroll">
              {sections}
            </div>
          }
        />
      ) : (
        <div ref={scroller} className={styles.scroller} data-testid="day-scroll">
          <div className={styles.columns} data-wide={form === 'wide' || undefined}>
            <DayHeader {...header} tones={tones} />
            <div>
              {sections}
              {navigation}
            </div>
          </div>
        </div>
      )}
    </DayContext>
  );
}

type DayForm = 'column' | 'wide' | 'split';

/** A low window has no height for a sky beside the sections. */
function useDayForm(): DayForm {
  const layout = useDeviceLayout();
  const isBeside = useIsWideLandscapeView();
  const isTabletop = useIsTabletopPosture();
  // A short window always ends as 'column', since both other forms require that it isn't short.
  // Tabletop posture is enough for a split, even where the view isn't wide.
  if ((isBeside || isTabletop) && !isShortWindow(layout)) return 'split';
  return isWideLayout(layout) && !isShortWindow(layout) ? 'wide' : 'column';
}

/** A fast sky rushes through days; what is long to read follows once it stays on one. */
function useSettledDay(scrub: TimeScrubController): number {
  const [dayNumber, setDayNumber] = useState(scrub.dayNumber.value);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Each change of day or of rest starts the wait anew. Days that pass every 100 ms never let
    // the 250 ms run out, while a slow sky that stays on one day that long settles without
    // stopping. Coming to rest settles at once.
    const follow = () => {
      clearTimeout(timer);
      // The day is read when the wait ends, not when it began. The transition lets React interrupt
      // the long render of the sections for more urgent updates, such as those of the moving sky.
      const settle = () => startTransition(() => setDayNumber(scrub.dayNumber.value));
      if (scrub.atRest.value) settle();
      else timer = setTimeout(settle, 250);
    };
    const stops = [scrub.dayNumber.listen(follow), scrub.atRest.listen(follow)];
    return () => {
      // A timer left running would still set the day of the former scrub after a new one has taken
      // its place.
      clearTimeout(timer);
      for (const stop of stops) stop();
    };
  }, [scrub]);
  return dayNumber;
}

/** Read out and not seen: the date stands below the sky, where it changes with a movement. */
function DayTitle({ dayNumber }: { readonly dayNumber: number }) {
  const text = useText();
  // The day that the page opened with is remembered so that it isn't announced on top of the
  // heading.
  const [first] = useState(dayNumber);
  const date = longDate(text, gregorianFromDayNumber(dayNumber));
  // While a slider has the focus, its own changing value is there to be read out, and a second
  // announcement of the date would talk over it.
  const isOnSky = document.activeElement?.role === 'slider';
  return (
    <>
      <h1 className={readerStyles.forReaders}>{date}</h1>
      <SpokenStatus>{dayNumber === first || isOnSky ? undefined : date}</SpokenStatus>
    </>
  );
}

/** Over the sky the phone's own bar has its colour, until the page is scrolled past it. */
function useStatusBar(scroller: RefObject<HTMLElement | null>, tones: SkyTones | undefined): void {
  const { active } = useMotionSettings();
  useEffect(() => {
    const element = scroller.current;
    // When the page stops being active, the cleanup takes the tint back and this line keeps it
    // from being set again, so that another page doesn't inherit the colour.
    if (!active || !tones || !element) return;
    const tint = () => {
      const sky = element.querySelector('header')!;
      // The height is that of the whole header, with the readout and not just the sky. It is
      // measured on each call, as it may change with the layout.
      const isPast = element.scrollTop > sky.offsetHeight;
      statusBarTint.value = isPast ? undefined : tones.zenith.value;
    };
    // The first tint is set by hand, because neither a scroll nor a new zenith colour need come
    // soon after the page opens.
    tint();
    element.addEventListener('scroll', tint, { passive: true });
    const stopListening = tones.zenith.listen(tint);
    return () => {
      element.removeEventListener('scroll', tint);
      stopListening();
      statusBarTint.value = undefined;
    };
  }, [active, tones, scroller]);
}

/**
 * A drag counts as a swipe by either measure: its distance in pixels or its speed at the end.
 */
const swipePixels = 48;
const flickPixelsPerSecond = 350;

/** A swipe over the page leads to the next day or back; what scrolls by itself keeps its own. */
function useDaySwipe(stepDay: (delta: number) => void): RefObject<HTMLDivElement | null> {
  const body = useRef<HTMLDivElement>(null);
  const towardEnd = useIsRightToLeft() ? -1 : 1;
  useEffect(() => {
    const isSideways = horizontalDragRecognizer();
    // The last offset is kept here by onMove for onEnd, which needs it to tell a long drag from a
    // short flick.
    let way = 0;
    return trackDrag(body.current!, {
      accept: (offset, start) =>
        !start.target.closest('[data-keeps-swipes]') && isSideways(offset, start),
      onMove: ({ x }) => {
        way = x;
      },
      onEnd: ({ velocity, dragged }) => {
        const isFar = Math.abs(way) > swipePixels;
        if (!dragged || !(isFar || Math.abs(velocity.x) > flickPixelsPerSecond)) return;
        // Distance goes before speed: a drag that ends 60 pixels to the left leads to the next day
        // even if the finger was flicking back. A flick of 20 pixels to the left at 400 pixels a
        // second goes by its speed and leads there too. From right to left, the same movements
        // lead to the day before.
        stepDay(-Math.sign(isFar ? way : velocity.x) * towardEnd);
      },
    });
  }, [stepDay, towardEnd]);
  return body;
}

/** All that is to be said of a day. */
const Sections = memo(function Sections({ beside }: { readonly beside: boolean }) {
  const day = useDay();
  const body = useDaySwipe(day.stepDay);
  const text = useText();
  useAfterRouteSettled(() => {
    for (const section of ['day_sky', 'day_almanac'] as const) logFeatureUse(section, 'view');
  });
  // A skipped date has no timeline, and the whole body then gives way to a single line. The
  // navigation stands outside this component, so there is still a way on.
  const timeline = day.almanac.timelineOn(day.date);
  // Today counts as past here, so keepsakes and memories are shown from the day itself onwards and
  // are left out for days to come.
  const isPast = day.dayNumber <= day.today;
  return (
    <div ref={body} className={styles.body} data-testid="day-body">
      {timeline ? (
        <>
          <SkySection timeline={timeline} />
          <AlmanacRows timeline={timeline} />
          <DoubleHours timeline={timeline} asGrid={beside} />
          <DayNotes timeline={timeline} />
          <NatalLine timeline={timeline} />
          {isPast && <Keepsakes />}
          {isPast && <Memories />}
          <NextDayPreview />
        </>
      ) : (
        <div className={styles.skipped}>
          <DayLine>{text('dayDateSkipped')}</DayLine>
        </div>
      )}
    </div>
  );
});
