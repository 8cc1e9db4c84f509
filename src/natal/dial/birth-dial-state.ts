import { clamp } from '#base/numbers.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { dateOfDayIndex, dayIndexOf, monthLength } from '#calendar/gregorian.ts';
import type { CaptionComposer } from '#l10n/words/date-captions.ts';
import { restingAt } from '#ui/motion/sprung.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import type { DialSelection } from '../natal-draft.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import { CaptionMemory } from './caption-memory.ts';
import { DayWheels } from './day-wheels.ts';
import { type DialCues, DialFeel } from './dial-feel.ts';
import type { DialGesture, WheelName } from './dial-gesture.ts';
import type { BirthDialLayout } from './dial-layout.ts';
import { type DialLevels, isFading, noLevels, steppedLevels } from './dial-levels.ts';
import { pullOn, returnSpring } from './dial-motion.ts';
import { DialStars } from './dial-stars.ts';
import { HourRing } from './hour-ring.ts';
import { LunarRing } from './lunar-ring.ts';
import { PlateDrift } from './plate-drift.ts';
import { shortestWay, stepsCross } from './ring-math.ts';
import { type DayLunarDate, type YearCalendar, yearCalendarOf } from './year-calendar.ts';
import { YearRing } from './year-ring.ts';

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
const longestFrameSeconds = 0.05;

interface BirthDialParts {
  readonly layout: BirthDialLayout;
  readonly lastYear: number;
  readonly look: DialLook;
  readonly cues?: DialCues;
}

/**
 * The dial on which a birth is set: rings of years, days and hours, and all that goes with them.
 * Fingers and keys only set it going; `advanceTo` moves it on.
 */
export class BirthDialState {
  layout: BirthDialLayout;
  look: DialLook;
  /** The finger on the dial; only gestures write it. */
  gesture: DialGesture | undefined;
  /** The last picture; only `frameStep` writes it. */
  frame: BirthDialFrame | undefined;

  readonly years: YearRing;
  readonly wheels: DayWheels;
  readonly sun = new HourRing();
  readonly months: LunarRing;
  readonly stars = new DialStars(0.3);
  readonly drift = new PlateDrift();
  readonly feel: DialFeel;
  readonly memory = new CaptionMemory();

  #calendar: YearCalendar = yearCalendarOf(usualYear);
  #hasDate = false;
  #isEngaged = true;
  #isTouched = false;
  #levels = noLevels;
  /** The double-hour that was lit last. */
  #litBranch: number | undefined;
  readonly #pin = restingAt(0);
  #isYearComingToRest = false;
  #yearRests = 0;

  #nowMs = 0;
  #lastStepMs: number | undefined;
  #isMoving = true;
  #revision = 0;

  constructor({ layout, lastYear, look, cues }: BirthDialParts) {
    this.layout = layout;
    this.look = look;
    this.feel = new DialFeel(cues);
    this.years = new YearRing(firstDialYear, lastYear, usualYear);
    this.wheels = new DayWheels(this.#calendar.days);
    this.months = new LunarRing(this.#calendar.lunarSpans);
  }

  /** Of the scene. */
  get nowMs(): number {
    return this.#nowMs;
  }

  /** Whether anything goes on that needs every frame. What only drifts doesn't. */
  get isMoving(): boolean {
    return this.#isMoving;
  }

  /** Rises when something jumped, for the pictures to fade into each other. */
  get revision(): number {
    return this.#revision;
  }

  get calendar(): YearCalendar {
    return this.#calendar;
  }

  get year(): number {
    return this.#calendar.year;
  }

  get days(): number {
    return this.#calendar.days;
  }

  get hasDate(): boolean {
    return this.#hasDate;
  }

  /** A dial that sleeps waits for its first touch. */
  get isEngaged(): boolean {
    return this.#isEngaged;
  }

  /** The user has changed something. */
  get isTouched(): boolean {
    return this.#isTouched;
  }

  get levels(): DialLevels {
    return this.#levels;
  }

  /** How far the pin is pulled down, from 0 to 1. */
  get pinPull(): number {
    return this.#pin.value;
  }

  /** How often each calendar's ring came to rest. */
  get rests(): { readonly solar: number; readonly lunar: number } {
    const { outer, inner } = this.wheels.rests;
    return { solar: outer + this.#yearRests, lunar: inner };
  }

  /** The day of the year at the front of the outer wheel. */
  get day(): number {
    return this.wheels.dayOf('outer');
  }

  get lunarDate(): DayLunarDate | undefined {
    return this.#calendar.lunarDates[this.wheels.dayOf('inner')];
  }

  /** 0 to 23; without an exact minute the middle of its double-hour. */
  get hour(): number | undefined {
    return this.sun.hour;
  }

  /** Of the day. */
  get exactMinute(): number | undefined {
    return this.sun.exactMinute;
  }

  /** Only the year while no date is chosen. */
  get selection(): DialSelection {
    const { year, hour } = this;
    if (!this.#hasDate) return { year };
    const { month, day } = dateOfDayIndex(year, this.day);
    return { year, month, day, hour };
  }

  get isSettled(): boolean {
    const rings = [this.wheels, this.years, this.sun, this.months];
    return !this.gesture && rings.every(({ isIdle }) => isIdle);
  }

  /** A dial that nobody has touched dims its stars, one without a date shows more of them. */
  get #restingStars(): number {
    const { dark } = this.look.palette;
    if (!this.#isEngaged) return dark ? 0.36 : 0.27;
    if (this.#hasDate) return 0.3;
    return dark ? 0.55 : 0.4;
  }

  /** What is done to it from here on is done at that time. */
  syncTo(nowMs: number): void {
    this.#nowMs = Math.max(this.#nowMs, nowMs);
    this.#isMoving = true;
  }

  touch(): void {
    this.#isTouched = true;
  }

  /** Shows a birth, as exact as it is known, without any motion. */
  setBirthMoment({ year, month, day, hour }: DialSelection, minute?: number): void {
    this.#changeYear(this.years.clamp(year));
    this.years.showAt(this.year);
    this.months.showAt(this.#calendar.lunarSpans);
    this.#isYearComingToRest = false;
    this.#hasDate = month !== undefined && day !== undefined;
    this.wheels.showAt(this.#hasDate ? placeOfDate(this.year, month!, day!) : 0);
    const shownHour = this.#hasDate ? hour : undefined;
    const hasMinute = shownHour !== undefined && minute !== undefined;
    const place = this.#hasDate ? 12 : 4.2;
    this.sun.showAt(shownHour, hasMinute ? 60 * shownHour + minute : undefined, place);
    const date = this.#hasDate ? 1 : 0;
    const daylight = shownHour === undefined ? 0 : 1;
    this.#levels = { ...this.#levels, daylight, date, dateSlowly: date };
    this.stars.showAt(this.#restingStars);
  }

  /** Waits for its first touch. */
  makeDormant(): void {
    this.#isEngaged = false;
    this.#isTouched = false;
    this.drift.stop();
    this.stars.showAt(this.#restingStars);
  }

  engage(): void {
    if (this.#isEngaged) return;
    if (!this.look.isStill) this.stars.flare(this.#nowMs);
    this.#isEngaged = true;
    this.touch();
    this.feel.nudge();
  }

  /** Its reading line stirs: here is something to be turned. */
  nudge(): void {
    this.drift.nudge(this.#nowMs);
    this.feel.nudge();
  }

  /** Jumps, for who wants less motion. */
  #jump(): void {
    this.#revision += 1;
  }

  #turnedTo(year: number): void {
    if (year === this.year) return;
    this.#changeYear(year);
    this.#isYearComingToRest = true;
    const { lunarSpans } = this.#calendar;
    if (!this.look.isStill) {
      this.months.goTo(lunarSpans, this.#nowMs);
      return;
    }
    this.months.showAt(lunarSpans);
    this.#jump();
  }

  /** 29 February becomes the 28th where it has to. */
  #changeYear(year: number): void {
    if (year === this.year) return;
    const before = this.year;
    this.#calendar = yearCalendarOf(year);
    this.wheels.changeYear(this.days, (place) => {
      const { month, day } = dateOfDayIndex(before, place);
      return placeOfDate(year, month, day);
    });
  }

  stepYear(years: number): void {
    this.engage();
    this.touch();
    this.years.stepBy(years);
    if (this.look.isStill) this.years.finish();
  }

  /** Lets the years go on by so many, to the nearest one. */
  releaseYears(years: number): void {
    this.touch();
    this.engage();
    this.years.letGo(years);
    if (this.look.isStill) this.years.finish();
  }

  /** The plate stays as it is seen, however far it has drifted. */
  chooseDate(): void {
    if (this.#hasDate) return;
    this.engage();
    this.#hasDate = true;
    this.drift.endNudge();
    this.wheels.endDrift();
    if (this.look.isStill) this.#jump();
  }

  clearDate({ atOnce = false } = {}): void {
    this.touch();
    this.#hasDate = false;
    this.sun.clear();
    if (atOnce || this.look.isStill) this.#levels = { ...this.#levels, date: 0, dateSlowly: 0 };
    Object.assign(this.#pin, restingAt(0));
    if (this.look.isStill) this.#jump();
    this.feel.settle();
  }

  /** "Year only", and back to the day that the plate shows. */
  toggleYearOnly(): void {
    if (this.#hasDate) {
      this.clearDate();
      return;
    }
    this.touch();
    this.chooseDate();
    this.restWheels(this.day);
  }

  grabWheel(name: WheelName): void {
    this.touch();
    this.chooseDate();
    this.wheels.grab(name);
  }

  releaseWheels(daysPerSecond: number): void {
    if (this.look.isStill) this.restWheels(this.wheels.dayOf(this.wheels.active));
    else this.wheels.letGo(daysPerSecond);
  }

  /** Turns a wheel to a day of the year; the other one comes along. */
  jumpToDay(day: number, name?: WheelName): void {
    this.touch();
    this.wheels.turnTo(day, name);
    if (this.look.isStill) this.restWheels(this.wheels.target);
  }

  /** Both wheels are there at once. */
  restWheels(day: number): void {
    this.wheels.showAt(day);
    this.#jump();
    this.feel.settle();
  }

  pullPin(share: number): void {
    this.#pin.value = clamp(share, 0, 1);
  }

  releasePin(): void {
    if (this.pinPull >= 1) this.clearDate({ atOnce: true });
    else this.#pin.velocity = 0;
  }

  setHour(hour: number): void {
    this.sun.choose(hour);
    this.restSun();
  }

  /** Between an exact time and one of the twelve double-hours. */
  setExactMode(isExact: boolean): void {
    const { hour, exactMinute } = this;
    if (isExact === (exactMinute !== undefined)) return;
    if (isExact) this.setExactMinute(hour === undefined ? noonMinute : 60 * hour);
    else this.selectDoubleHour(hourBranchOf(exactMinute! / 60));
  }

  /** Of the day. */
  setExactMinute(minute: number): void {
    const exactMinute = clamp(minute, 0, lastMinute);
    this.#glideTo(Math.floor(exactMinute / 60), exactMinute);
  }

  selectDoubleHour(branch: number): void {
    this.#glideTo(2 * branch, undefined);
  }

  #glideTo(hour: number, exactMinute: number | undefined): void {
    this.touch();
    this.sun.glideTo(hour, exactMinute, this.#nowMs);
    this.#finishSun();
  }

  /** Takes the hour away, and the sun with it, which may fall from under a finger. */
  clearHour({ falls = false } = {}): void {
    if (this.hour === undefined) return;
    this.touch();
    if (falls && !this.look.isStill) this.sun.drop();
    else this.sun.clear();
    if (this.look.isStill) this.#jump();
    this.feel.settle();
  }

  /** Lets the sun go to the hour that is chosen. */
  restSun(): void {
    this.touch();
    this.sun.rest();
    this.#finishSun();
  }

  #finishSun(): void {
    if (!this.look.isStill) return;
    this.sun.finish();
    this.#jump();
  }

  /** Moves everything on to a time of its scene. */
  advanceTo(nowMs: number): void {
    const passedMs = this.#lastStepMs === undefined ? 0 : nowMs - this.#lastStepMs;
    const seconds = clamp(passedMs / 1000, 0, longestFrameSeconds);
    this.#nowMs = nowMs;
    this.#lastStepMs = nowMs;
    this.#stepWheels(seconds);
    this.#stepYears(seconds);
    this.sun.step(seconds, nowMs, this.layout.sky.height);
    this.#stepDrift(seconds);
    this.#stepPin(seconds);
    this.months.step(nowMs);
    this.#stepLevels(seconds);
    this.#stepStars(seconds);
    this.#isMoving = this.#needsFrames;
  }

  #stepWheels(seconds: number): void {
    const { hasStopped, passed } = this.wheels.step(seconds);
    if (hasStopped) this.feel.settle();
    if (!passed || !this.#hasDate) return;
    const [before, day] = passed;
    const beginsMonth = (place: number) =>
      this.wheels.active === 'outer'
        ? dateOfDayIndex(this.year, place).day === 1
        : this.#calendar.lunarDates[place]?.day === 1;
    const isStrong = stepsCross(before, day, this.days, beginsMonth);
    const steps = Math.abs(shortestWay(day - before, this.days));
    this.feel.tick('day', steps, this.#nowMs, isStrong);
    this.feel.detent(this.#nowMs, isStrong);
  }

  #stepYears(seconds: number): void {
    const { years, feel } = this;
    const isTurning = !years.isIdle;
    years.step(seconds);
    const before = this.year;
    const { year } = years;
    if (year !== before) {
      this.#turnedTo(year);
      const isStrong = isTurning && stepsCross(before, year, undefined, (each) => each % 10 === 0);
      feel.tick('year', Math.abs(year - before), this.#nowMs, isStrong);
      if (isTurning) feel.detent(this.#nowMs, isStrong);
    }
    if (!this.#isYearComingToRest || !this.months.isIdle || !years.isIdle) return;
    this.#isYearComingToRest = false;
    this.#yearRests += 1;
    feel.settle();
  }

  #stepDrift(seconds: number): void {
    const days = this.drift.step(seconds, this.#nowMs, {
      isEngaged: this.#isEngaged,
      hasDate: this.#hasDate,
      isStill: this.look.isStill,
      isHeld: this.gesture?.target === 'plate',
    });
    if (days > 0) this.wheels.driftBy(days);
  }

  #stepPin(seconds: number): void {
    if (this.gesture?.target === 'pin' || this.pinPull === 0) return;
    pullOn(this.#pin, 0, seconds, returnSpring);
    if (this.pinPull < 0.002 || this.look.isStill) Object.assign(this.#pin, restingAt(0));
  }

  #stepLevels(seconds: number): void {
    const { gesture, sun, feel } = this;
    const { branch } = sun;
    const before = this.#litBranch;
    this.#levels = steppedLevels(
      this.#levels,
      {
        hasDate: this.#hasDate,
        hasSun: this.hour !== undefined || sun.isDragged,
        isPressing: gesture?.isPressing ?? false,
        isOnPin: gesture?.target === 'pin' && !gesture.kind,
        isInSky: gesture?.target === 'sky' && gesture.kind !== 'pull',
        branch,
        hasHour: this.hour !== undefined || branch !== undefined,
        isStill: this.look.isStill,
      },
      seconds,
    );
    if (sun.isDragged && branch !== undefined && before !== undefined && branch !== before) {
      const isCardinal = (place: number) => place === 0 || place === 6;
      feel.detent(this.#nowMs, stepsCross(before, branch, 12, isCardinal));
    }
    this.#litBranch = branch;
    feel.catchUp(this.#nowMs);
  }

  #stepStars(seconds: number): void {
    const { palette, isStill } = this.look;
    const goals = { restingLevel: this.#restingStars, dark: palette.dark, isStill };
    this.stars.step(seconds, this.#nowMs, goals);
  }

  get #needsFrames(): boolean {
    return (
      !this.isSettled ||
      isFading(this.#levels) ||
      this.#isYearComingToRest ||
      this.feel.isWaiting ||
      this.sun.falling !== undefined ||
      this.pinPull > 0 ||
      this.stars.isMoving(this.#nowMs) ||
      this.stars.level !== this.#restingStars
    );
  }
}

const placeOfDate = (year: number, month: number, day: number): number =>
  dayIndexOf(year, month, Math.min(day, monthLength(year, month)));
