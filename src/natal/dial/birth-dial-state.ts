import { clamp, floorMod } from '#base/numbers.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { dateOfDayIndex, dayIndexOf, monthLength } from '#calendar/gregorian.ts';
import type { CaptionComposer } from '#l10n/words/date-captions.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import type { DialSelection } from '../natal-draft.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import { CaptionMemory } from './caption-memory.ts';
import type { DialGesture, WheelName } from './dial-gesture.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import type { Moving } from './dial-motion.ts';
import { dayAt, nearest, shortestWay } from './ring-math.ts';
import {
  type DayLunarDate,
  type LunarSpan,
  type YearCalendar,
  yearCalendarOf,
} from './year-calendar.ts';

/** What is heard and felt of the dial. */
export interface DialCues {
  /** A wheel has gone on, so many steps a second; strongly over the beginning of a month. */
  tick(rate: number, isStrong: boolean): void;
  detent(isStrong: boolean): void;
  /** Something came to rest. */
  settle(): void;
  /** A touch was understood. */
  nudge(): void;
}

export const silentCues: DialCues = { tick() {}, detent() {}, settle() {}, nudge() {} };

export interface DialWheel extends Moving {
  /** `snap` and `glide` move by themselves, `follow` goes after the other wheel. */
  phase: 'idle' | 'drag' | 'glide' | 'snap' | 'follow';
  target: number;
}

export interface YearRing extends Moving {
  phase: 'idle' | 'drag' | 'snap';
  target: number;
}

export interface HourRing extends Moving {
  /** `pull`: the sun is being pulled down out of the sky; `glide`: it goes to a time it was told. */
  phase: 'idle' | 'drag' | 'snap' | 'pull' | 'glide';
}

export interface HourGlide {
  readonly from: number;
  readonly to: number;
  readonly startMs: number;
}

/** Lunar months on their way from one year's places to another's. */
export interface SpanMorph {
  readonly from: readonly LunarSpan[];
  readonly to: readonly LunarSpan[];
  readonly startMs: number;
}

export interface DialLook {
  readonly palette: SkinScenePalette;
  readonly composer: CaptionComposer;
  /** For who wants less motion: everything is at its end at once. */
  readonly isStill: boolean;
}

export const firstDialYear = 1900;
const usualYear = 1990;
const noonMinute = 720;
const lastMinute = 1439;

/** A dial that nobody has touched dims its stars, one without a date shows more of them. */
export function restingStars(dial: BirthDialState): number {
  const { dark } = dial.look.palette;
  if (!dial.isEngaged) return dark ? 0.36 : 0.27;
  if (dial.hasDate) return 0.3;
  return dark ? 0.55 : 0.4;
}

interface BirthDialParts {
  readonly layout: BirthDialLayout;
  readonly lastYear: number;
  readonly look: DialLook;
  readonly cues?: DialCues;
}

/**
 * The dial on which a birth is set: years, days and hours, and everything that moves while they
 * turn. Fingers and keys only set it going; `frameStep` moves it on.
 */
export class BirthDialState {
  layout: BirthDialLayout;
  readonly lastYear: number;
  readonly cues: DialCues;
  look: DialLook;

  /** Of the scene, in milliseconds. */
  nowMs = 0;
  lastFrameMs: number | undefined;
  isMoving = true;
  /** Rises when something jumped, for the pictures to fade into each other. */
  revision = 0;
  frame: BirthDialFrame | undefined;

  year = usualYear;
  calendar: YearCalendar = yearCalendarOf(usualYear);
  readonly yearRing: YearRing = { value: usualYear, velocity: 0, target: usualYear, phase: 'idle' };
  readonly outer: DialWheel = { value: 0, velocity: 0, target: 0, phase: 'idle' };
  readonly inner: DialWheel = { value: 0, velocity: 0, target: 0, phase: 'idle' };
  /** The wheel that was turned last; the other one follows it. */
  active: WheelName = 'outer';

  hasDate = false;
  /** 0 to 23; without an exact minute the middle of its double-hour. */
  hour: number | undefined;
  /** Of the day. */
  exactMinute: number | undefined;
  readonly hourRing: HourRing = { value: 4.2, velocity: 0, phase: 'idle' };
  hourGlide: HourGlide | undefined;
  /** The sun under the finger, or on its fall, in the sky's own place. */
  pulledSun: { readonly x: number; readonly y: number } | undefined;
  fallingSun: { readonly x: number; y: number; speed: number } | undefined;

  isEngaged = true;
  /** The user has changed something. */
  isTouched = false;
  gesture: DialGesture | undefined;

  /** A plate without a date turns slowly by itself; this is how far it has got, in days. */
  drift = 0;
  driftSpeed = 1;

  /** What fades, from 0 to 1. */
  readonly shown = {
    daylight: 0,
    date: 0,
    dateSlowly: 0,
    press: 0,
    pinPress: 0,
    hourLabels: 0,
    beam: 0,
    beamStrength: 0,
  };
  readonly branchGlows: number[] = Array.from({ length: 12 }, () => 0);
  readonly pin: Moving = { value: 0, velocity: 0 };
  starLevel = 0.3;
  starTurn = 0;
  /** The stars flare as the dial wakes. */
  flare: { readonly from: number; readonly startMs: number } | undefined;
  /** The stars come in by groups; none of them is there before it starts. */
  starSweep: 'awaited' | number | undefined;
  nudgedAtMs: number | undefined;

  spans: readonly LunarSpan[] = this.calendar.lunarSpans;
  morph: SpanMorph | undefined;

  /** What is to be heard later, and what was heard last. */
  readonly heard = {
    day: undefined as number | undefined,
    dayMs: -1e9,
    yearMs: -1e9,
    branch: undefined as number | undefined,
    detentMs: -1e9,
    hasDetentWaiting: false,
  };
  marksMonths = false;
  wheelsSettle = false;
  yearSettles = false;
  /** How often each calendar's wheel came to rest. */
  readonly settled = { solar: 0, lunar: 0 };
  readonly memory = new CaptionMemory();

  constructor({ layout, lastYear, look, cues = silentCues }: BirthDialParts) {
    this.layout = layout;
    this.lastYear = lastYear;
    this.look = look;
    this.cues = cues;
  }

  get days(): number {
    return this.calendar.days;
  }

  get driver(): DialWheel {
    return this[this.active];
  }

  /** The day of the year at the front of the outer wheel. */
  get day(): number {
    return dayAt(this.outer.value + this.drift, this.days);
  }

  get lunarDate(): DayLunarDate | undefined {
    return this.calendar.lunarDates[dayAt(this.inner.value + this.drift, this.days)];
  }

  /** Only the year while no date is chosen. */
  get selection(): DialSelection {
    const { year, hour } = this;
    if (!this.hasDate) return { year };
    const { month, day } = dateOfDayIndex(year, this.day);
    return { year, month, day, hour };
  }

  /** Where the sun comes to rest, in hours. */
  get restingHour(): number | undefined {
    return this.exactMinute === undefined ? this.hour : this.exactMinute / 60;
  }

  /** The double-hour that is lit: the one under the finger while the sun moves. */
  get branch(): number | undefined {
    const { phase, value } = this.hourRing;
    if (phase === 'pull' || this.fallingSun) return undefined;
    const isOnItsWay = phase === 'snap' || phase === 'glide';
    if (phase === 'drag' || (isOnItsWay && this.hour !== undefined)) return branchOf(value);
    return this.restingHour === undefined ? undefined : branchOf(this.restingHour);
  }

  get isSettled(): boolean {
    const { gesture, outer, inner, yearRing, hourRing, morph } = this;
    const phases = [outer, inner, yearRing, hourRing].map(({ phase }) => phase);
    return !gesture && !morph && phases.every((phase) => phase === 'idle');
  }

  clampYear(year: number): number {
    return clamp(year, firstDialYear, this.lastYear);
  }

  /** Turns to another year; 29 February becomes the 28th where it has to. */
  setYear(wanted: number, { instantly = false } = {}): void {
    const year = this.clampYear(wanted);
    if (year === this.year) return;
    const before = this.calendar;
    const { month, day } = dateOfDayIndex(this.year, dayAt(this.outer.value, before.days));
    const target = dayIndexOf(year, month, Math.min(day, monthLength(year, month)));
    const calendar = yearCalendarOf(year);
    const lag = shortestWay(this.inner.value - this.outer.value, before.days);
    const { value } = this.outer;
    this.outer.value = floorMod(value - nearest(value) + target, calendar.days);
    this.inner.value = floorMod(this.outer.value + lag, calendar.days);
    this.outer.target = target;
    this.inner.target = target;
    this.year = year;
    this.calendar = calendar;
    this.heard.day = undefined;
    this.yearSettles = !instantly;
    if (instantly || this.look.isStill) {
      this.spans = calendar.lunarSpans;
      this.morph = undefined;
      if (!instantly) this.revision += 1;
    } else {
      this.morph = { from: this.spans, to: calendar.lunarSpans, startMs: this.nowMs };
    }
  }

  /** Shows a birth, as exact as it is known, without any motion. */
  setBirthMoment({ year, month, day, hour }: DialSelection, minute?: number): void {
    this.setYear(year, { instantly: true });
    this.yearRing.value = this.year;
    this.yearRing.target = this.year;
    this.hasDate = month !== undefined && day !== undefined;
    this.hour = this.hasDate ? hour : undefined;
    this.exactMinute =
      this.hour === undefined || minute === undefined ? undefined : 60 * this.hour + minute;
    const place = this.hasDate
      ? dayIndexOf(this.year, month!, Math.min(day!, monthLength(this.year, month!)))
      : 0;
    for (const wheel of [this.outer, this.inner])
      Object.assign(wheel, { value: place, target: place, velocity: 0, phase: 'idle' });
    this.hourRing.value = this.restingHour ?? (this.hasDate ? 12 : 4.2);
    this.shown.daylight = this.hour === undefined ? 0 : 1;
    this.shown.date = this.hasDate ? 1 : 0;
    this.shown.dateSlowly = this.shown.date;
    this.starLevel = restingStars(this);
  }

  /** Waits for its first touch. */
  makeDormant(): void {
    this.isEngaged = false;
    this.isTouched = false;
    this.driftSpeed = 0;
    this.starLevel = restingStars(this);
  }

  engage(): void {
    if (this.isEngaged) return;
    if (!this.look.isStill) this.flare = { from: this.starLevel, startMs: this.nowMs };
    this.isEngaged = true;
    this.isTouched = true;
    this.cues.nudge();
  }

  /** The plate stays as it is seen, however far it has drifted. */
  chooseDate(): void {
    if (this.hasDate) return;
    this.engage();
    this.hasDate = true;
    this.nudgedAtMs = undefined;
    for (const wheel of [this.outer, this.inner])
      wheel.value = floorMod(wheel.value + this.drift, this.days);
    this.drift = 0;
    if (this.look.isStill) this.revision += 1;
  }

  clearDate({ atOnce = false } = {}): void {
    this.isTouched = true;
    this.hasDate = false;
    this.forgetHour();
    if (atOnce || this.look.isStill) {
      this.shown.date = 0;
      this.shown.dateSlowly = 0;
    }
    this.pin.value = 0;
    this.pin.velocity = 0;
    if (this.look.isStill) this.revision += 1;
    this.cues.settle();
  }

  /** "Year only", and back to the day that the plate shows. */
  toggleYearOnly(): void {
    if (this.hasDate) {
      this.clearDate();
      return;
    }
    this.isTouched = true;
    this.chooseDate();
    this.restWheels(this.day);
  }

  setHour(hour: number): void {
    this.isTouched = true;
    if (this.hour === undefined && this.hourRing.phase === 'idle') this.hourRing.value = hour;
    this.hour = hour;
    this.exactMinute = undefined;
    this.fallingSun = undefined;
    this.restHour();
  }

  /** Between an exact time and one of the twelve double-hours. */
  setExactMode(isExact: boolean): void {
    const { hour, exactMinute } = this;
    if (isExact === (exactMinute !== undefined)) return;
    if (isExact) this.setExactMinute(hour === undefined ? noonMinute : 60 * hour);
    else this.selectDoubleHour(hourBranchOf(Math.floor(exactMinute! / 60)));
  }

  /** Of the day. */
  setExactMinute(minute: number): void {
    this.exactMinute = clamp(minute, 0, lastMinute);
    this.hour = Math.floor(this.exactMinute / 60);
    this.#glideToHour(this.exactMinute / 60);
  }

  selectDoubleHour(branch: number): void {
    this.exactMinute = undefined;
    this.hour = 2 * floorMod(branch, 12);
    this.#glideToHour(this.hour);
  }

  #glideToHour(hour: number): void {
    const { hourRing } = this;
    this.isTouched = true;
    this.pulledSun = undefined;
    this.fallingSun = undefined;
    hourRing.velocity = 0;
    if (this.look.isStill) {
      Object.assign(hourRing, { value: hour, phase: 'idle' });
      this.revision += 1;
    } else {
      hourRing.phase = 'glide';
      this.hourGlide = { from: hourRing.value, to: hour, startMs: this.nowMs };
    }
  }

  /** Takes the hour away, and the sun with it. */
  clearHour(): void {
    if (this.hour === undefined) return;
    this.isTouched = true;
    this.forgetHour();
    if (this.look.isStill) this.revision += 1;
    this.cues.settle();
  }

  /** Lets the sun go to the hour that is chosen. */
  restHour(): void {
    this.pulledSun = undefined;
    this.hourRing.velocity = 0;
    this.hourRing.phase = this.hour === undefined || this.look.isStill ? 'idle' : 'snap';
    if (!this.look.isStill) return;
    this.hourRing.value = this.restingHour ?? this.hourRing.value;
    this.revision += 1;
  }

  forgetHour(): void {
    this.hour = undefined;
    this.exactMinute = undefined;
    this.pulledSun = undefined;
    this.hourRing.phase = 'idle';
  }

  /** Turns a wheel to a day of the year; the other one comes along. */
  jumpToDay(day: number, name: WheelName = this.active): void {
    this.isTouched = true;
    this.active = name;
    const wheel = this.driver;
    this.marksMonths = true;
    this.heard.day = dayAt(wheel.value, this.days);
    wheel.target = floorMod(day, this.days);
    wheel.phase = 'snap';
    if (this.look.isStill) this.restWheels(wheel.target);
  }

  /** Both wheels are there at once. */
  restWheels(day: number): void {
    for (const wheel of [this.outer, this.inner])
      Object.assign(wheel, { value: day, target: day, velocity: 0, phase: 'idle' });
    this.revision += 1;
    this.cues.settle();
  }

  stepYear(years: number): void {
    this.engage();
    this.isTouched = true;
    this.yearRing.target = this.clampYear(nearest(this.yearRing.target) + years);
    this.yearRing.phase = 'snap';
    if (!this.look.isStill) return;
    this.yearRing.value = this.yearRing.target;
    this.yearRing.phase = 'idle';
  }
}

const branchOf = (hour: number): number => hourBranchOf(floorMod(nearest(hour), 24));
