/*
 * Draws the three parts of the birth dial that can be turned, the sky, the plate and the strip of
 * years, as focusable sliders around canvases. They share one scene clock: layout and resting
 * status come out of it through useValue, while a key finds its move in a table and goes into
 * clock.act. Pointers go to useDialPointer with the area that can be touched, which for the plate
 * is smaller than the picture painted. The value told to assistive technology comes from the
 * resting status, not from the frames on their way.
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  useCallback,
  useEffect,
  useMemo,
  useRef,
} from 'react';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { dateOfDayIndex, dayIndexOf, monthLength } from '#calendar/gregorian.ts';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import { paintSkyWindow } from '../sky/sky-window.ts';
import type { BirthDialFrame, CaptionLine } from './birth-dial-frame.ts';
import { type BirthDialState, firstDialYear } from './birth-dial-state.ts';
import { DialCanvas } from './dial-canvas.tsx';
import type { MonthLabelBox } from './dial-gesture.ts';
import styles from './dial-sliders.module.css';
import { paintPlateGround, paintPlateWheels, shownPlateGround } from './paint-plate.ts';
import { paintYearStrip } from './paint-year-strip.ts';
import { PlateLetters } from './plate-letters.ts';
import type { SceneClock } from './scene-clock.ts';
import { TurnedWheels } from './turned-wheels.ts';
import { type DialArea, useDialPointer } from './use-dial-pointer.ts';

interface DialPartProps {
  readonly clock: SceneClock;
  /** Pixels of the screen to one unit of the dial. */
  readonly sharpness: number;
  readonly className?: string;
  readonly testId: string;
}

/**
 * What a move returns is dropped, which lets an entry be written as a condition followed by a
 * call.
 */
type KeyMoves = Readonly<Record<string, (dial: BirthDialState) => void>>;

/** Lets keys do what a finger can. */
const byKeys = (clock: SceneClock, moves: KeyMoves) => (event: KeyboardEvent) => {
  // A key without a move returns before preventDefault, so Tab and the like still do what the
  // browser does with them.
  const move = moves[ownKey(event)];
  if (!move) return;
  event.preventDefault();
  clock.act(move);
};

/**
 * With kinds given, the first segment kept may still begin with the separator that joined it to a
 * dropped one; the pattern takes away that leading one and leaves those in the middle. Where
 * nothing is kept, the result is an empty string.
 */
const spokenLine = (line: CaptionLine, kinds?: ReadonlySet<string>): string =>
  line.items
    .filter(({ segment }) => !kinds || kinds.has(segment.kind))
    .map(({ segment }) => segment.text)
    .join('')
    .replace(/^ · /, '');

const onlyHour = new Set(['h', 'hx']);
const doubleHours = 12;

/**
 * Hands on an even hour from 0 to 22 and wraps at both ends: from hour 0 a step of -1 gives (0 - 1
 * + 12) % 12 = 11, so hour 22.
 */
const turnHour = (steps: number) => (dial: BirthDialState) => {
  const { hour } = dial;
  if (!dial.hasDate) return;
  // Without an hour the step is taken off here and added again below, so either direction begins
  // at branch 6, which is noon.
  const branch = hour === undefined ? 6 - steps : hourBranchOf(hour);
  dial.setHour(2 * ((branch + steps + doubleHours) % doubleHours));
};

const hourKeys: KeyMoves = {
  ArrowRight: turnHour(1),
  ArrowUp: turnHour(1),
  ArrowLeft: turnHour(-1),
  ArrowDown: turnHour(-1),
  Home: (dial) => dial.hasDate && dial.setHour(0),
  // 22 is 2 * 11, the last double-hour; 23 already belongs to branch 0.
  End: (dial) => dial.hasDate && dial.setHour(22),
  Delete: (dial) => dial.clearHour(),
  Backspace: (dial) => dial.clearHour(),
};

/** The sky, whose sun sets the hour. */
export function SkySlider({ clock, sharpness, className, testId }: DialPartProps) {
  const text = useText();
  const { sky } = useValue(clock.layout);
  const { rest, hasDate } = useValue(clock.status);
  const pointer = useDialPointer(clock, sky);
  const paint = useCallback(
    (pen: Pen, frame: BirthDialFrame) => {
      // The painter is not told where the sky lies, so the pen is moved to its corner beforehand.
      pen.translate(sky.left, sky.top);
      paintSkyWindow(pen, frame.sky, sharpness);
    },
    [sky, sharpness],
  );
  const onKeyDown = useMemo(() => byKeys(clock, hourKeys), [clock]);
  const hour = spokenLine(rest.captions[1], onlyHour);
  // The slider needs a number even without an hour. It is 0 then, and the spoken text says that
  // nothing is set.
  const branch = hourBranchOf(rest.hour ?? 0);
  return (
    <div
      {...pointer}
      className={classNames(styles.slider, className)}
      style={{ width: sky.width, height: sky.height, borderRadius: sky.radius }}
      role="slider"
      tabIndex={0}
      aria-label={text('birthDoubleHourLabel')}
      aria-valuemin={0}
      aria-valuemax={doubleHours - 1}
      aria-valuenow={branch}
      aria-valuetext={hour || text('notSet')}
      aria-disabled={!hasDate}
      onKeyDown={onKeyDown}
      data-testid={testId}
    >
      <DialCanvas clock={clock} area={sky} sharpness={sharpness} paint={paint} />
    </div>
  );
}

/**
 * Counts from the day the wheels are heading for, not the one they are just passing. Without a
 * date the press brings the date back and turns nothing.
 */
const turnDays = (days: number) => (dial: BirthDialState) => {
  if (dial.hasDate) dial.jumpToDay(dial.wheels.target + days);
  else dial.toggleYearOnly();
};

const turnMonths = (months: number) => (dial: BirthDialState) => {
  if (!dial.hasDate) {
    dial.toggleYearOnly();
    return;
  }
  const { year, wheels } = dial;
  const { month, day } = dateOfDayIndex(year, wheels.target);
  // Stays within the year: December and one more gives (11 + 1 + 12) % 12 + 1 = 1, January less
  // one gives 12.
  const wanted = ((month - 1 + months + 12) % 12) + 1;
  // The day is cut to the length of the new month, so 31 January goes to 28 or 29 February instead
  // of running over into March.
  dial.jumpToDay(dayIndexOf(year, wanted, Math.min(day, monthLength(year, wanted))));
};

const dayKeys: KeyMoves = {
  ArrowRight: turnDays(1),
  ArrowUp: turnDays(1),
  ArrowLeft: turnDays(-1),
  ArrowDown: turnDays(-1),
  PageUp: turnMonths(1),
  PageDown: turnMonths(-1),
  Home: (dial) => dial.hasDate && dial.jumpToDay(0),
  // Days are counted from 0, so the last one is days - 1.
  End: (dial) => dial.hasDate && dial.jumpToDay(dial.days - 1),
  Delete: (dial) => dial.hasDate && dial.clearDate(),
  Backspace: (dial) => dial.hasDate && dial.clearDate(),
};

/**
 * How far the picture goes on below the area that can be touched.
 */
const footPixels = 60;
/** Between the far edge of the plate and a frame around it. */
const aboveRim = 6;
/**
 * Caps the room at the sides, so the canvas stops growing with the window: 200 free on either side
 * still add only 90 each.
 */
const widestRoom = 90;
/** Of a whole plate, beyond where it can be touched. */
const shadowReach = 22;

/**
 * Owns the letters and the wheels made from them. They are replaced when the language, colours,
 * scale, sharpness or fonts change, so callers must use the pair returned by the latest render.
 */
function usePlateLetters(clock: SceneClock, sharpness: number) {
  const text = useText();
  const { palette } = useValue(clock.look);
  const { scale } = useValue(clock.layout).plate;
  const fonts = useValue(glyphCacheGeneration);
  // biome-ignore lint/correctness/useExhaustiveDependencies: letters are drawn again in fonts that come late
  const letters = useMemo(
    () => new PlateLetters(text, palette, scale, sharpness),
    [text, palette, scale, sharpness, fonts],
  );
  const turned = useMemo(() => new TurnedWheels(letters, sharpness), [letters, sharpness]);
  // The cleanup closes the old letters when new ones take their place, and the last ones when the
  // slider goes away; the wheels below are closed in the same way.
  useEffect(() => () => letters.close(), [letters]);
  useEffect(() => () => turned.close(), [turned]);
  return { letters, turned };
}

interface PlateSliderProps extends DialPartProps {
  /** Where fingers turn it. */
  readonly area: DialArea;
  /** How much is free on either side, into which the plate may reach. */
  readonly sideRoom: number;
}

/** The plate with its two wheels of days. */
export function PlateSlider(props: PlateSliderProps) {
  const { clock, sharpness, className, testId, area, sideRoom } = props;
  const text = useText();
  const { rest, hasDate } = useValue(clock.status);
  // Written by each painting of the wheels and handed to the pointer hook. A ref keeps that from
  // causing a render per frame.
  const labels = useRef<readonly MonthLabelBox[]>([]);
  const pointer = useDialPointer(clock, area, labels);
  const { letters, turned } = usePlateLetters(clock, sharpness);
  const { isWhole, centre, radiusY } = useValue(clock.layout).plate;
  // From the top of the touch area to just above the rim, not less than 0: a centre at 436, a
  // radius of 120 and an area from 300 give 436 - 120 - 300 - 6 = 10.
  const pictureTop = Math.max(0, centre.y - radiusY - area.top - aboveRim);
  // Its foot dissolves behind what lies below.
  const picture = useMemo(() => {
    // A cut-off plate spreads sideways into the free room but gains nothing above. An area from 0
    // with width 375 and a sideRoom of 40 gives a picture from -40 with width 455.
    const room = isWhole ? shadowReach : Math.min(sideRoom, widestRoom);
    const above = isWhole ? shadowReach : 0;
    const [left, width] = [area.left - room, area.width + 2 * room];
    return { left, top: area.top - above, width, height: area.height + above + footPixels };
  }, [area, sideRoom, isWhole]);
  const edges = useMemo(
    () => ({ left: picture.left, right: picture.left + picture.width }),
    [picture],
  );
  const paintGround = useCallback(
    (pen: Pen, { plate }: BirthDialFrame) => paintPlateGround(pen, { ...plate, edges }),
    [edges],
  );
  const paintWheels = useCallback(
    (pen: Pen, { plate }: BirthDialFrame) => {
      labels.current = paintPlateWheels(pen, { ...plate, edges }, letters, turned);
    },
    [edges, letters, turned],
  );
  const getReady = useCallback(() => letters.getReady(), [letters]);
  // Both are in the coordinates of the dial, while the canvas is placed from the slider's corner;
  // for a whole plate this gives -22 and -22.
  const style = { left: picture.left - area.left, top: picture.top - area.top };
  const place = { clock, area: picture, sharpness, style };
  const onKeyDown = useMemo(() => byKeys(clock, dayKeys), [clock]);
  const spoken = rest.captions.map((line) => spokenLine(line)).join(', ');
  return (
    <div
      {...pointer}
      className={classNames(styles.slider, className)}
      style={
        {
          width: area.width,
          height: area.height,
          '--picture-top': `${pictureTop}px`,
        } as CSSProperties
      }
      role="slider"
      tabIndex={0}
      aria-label={text('natalBirthDate')}
      aria-valuemin={0}
      aria-valuemax={clock.dial.days - 1}
      aria-valuenow={rest.day}
      aria-valuetext={hasDate ? spoken : text('notSet')}
      onKeyDown={onKeyDown}
      data-testid={testId}
    >
      <DialCanvas {...place} paint={paintGround} shows={shownPlateGround} />
      <DialCanvas {...place} paint={paintWheels} getReady={getReady} />
    </div>
  );
}

const turnYears = (years: number) => (dial: BirthDialState) => dial.stepYear(years);

/**
 * Home and End rely on stepYear stopping at the first and last year, so 999 merely has to be more
 * than the range.
 */
const yearKeys: KeyMoves = {
  ArrowRight: turnYears(1),
  ArrowUp: turnYears(1),
  ArrowLeft: turnYears(-1),
  ArrowDown: turnYears(-1),
  PageUp: turnYears(10),
  PageDown: turnYears(-10),
  Home: turnYears(-999),
  End: turnYears(999),
};

/** The years from 1900 on, of which one is in the middle. */
export function YearSlider({ clock, sharpness, className, testId }: DialPartProps) {
  const text = useText();
  const { dial } = clock;
  const { years } = useValue(clock.layout);
  const { rest, isEngaged } = useValue(clock.status);
  // The layout gives a top and a bottom where an area needs a height. The memo keeps one object
  // for as long as the layout stays the same.
  const area = useMemo(() => ({ ...years, height: years.bottom - years.top }), [years]);
  const pointer = useDialPointer(clock, area);
  const paint = useCallback(
    (pen: Pen, frame: BirthDialFrame) => paintYearStrip(pen, frame, dial),
    [dial],
  );
  // Names the values that stand for the strip's picture. isEngaged is read from the dial at the
  // time of the call, as the other three come with the frame.
  const shows = useCallback(
    ({ yearPlace, opacity, plate }: BirthDialFrame) => [
      yearPlace,
      opacity.years,
      plate.palette,
      dial.isEngaged,
    ],
    [dial],
  );
  const onKeyDown = useMemo(() => byKeys(clock, yearKeys), [clock]);
  // Once a year is engaged, aria-valuetext is left out, so the plain number of the year is what
  // gets read.
  return (
    <div
      {...pointer}
      className={classNames(styles.slider, styles.years, className)}
      style={{ width: area.width, height: area.height }}
      role="slider"
      tabIndex={0}
      aria-label={text('natalBirthYear')}
      aria-valuemin={firstDialYear}
      aria-valuemax={dial.years.last}
      aria-valuenow={rest.year}
      aria-valuetext={isEngaged ? undefined : text('notSet')}
      onKeyDown={onKeyDown}
      data-testid={testId}
    >
      <DialCanvas clock={clock} area={area} sharpness={sharpness} paint={paint} shows={shows} />
    </div>
  );
}
