import { yearGanzhi } from '#calendar/sexagenary.ts';
import type { CaptionSegment } from '#l10n/words/date-captions.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';

type Segments = readonly CaptionSegment[];

/** What the dial is set to, by the Gregorian and by the lunar calendar. */
function segmentsOf(dial: BirthDialState): readonly [solar: Segments, lunar: Segments] {
  const { composer } = dial.look;
  if (!dial.isEngaged) return [[], []];
  if (!dial.hasDate) return [composer.yearOnly(dial.year), composer.ganzhiYear(dial.year)];
  const { year, month = 1, day = 1 } = dial.selection;
  const { lunarDate } = dial;
  const { branch, shownMinute } = dial.sun;
  const hour = branch === undefined ? undefined : composer.hour(branch);
  const lunar = lunarDate
    ? composer.lunarDate(lunarDate, {
        yearName: yearGanzhi(lunarDate.year),
        ...(hour && { extra: hour }),
      })
    : composer.none(hour);
  return [
    composer.solarDate(year, month, day),
    shownMinute === undefined ? lunar : [...lunar, composer.exactTime(shownMinute)],
  ];
}

/** These stay when the pin is pulled, since the year stays. */
const ofTheYear = new Set(['y', 'yu', 'gz', 'none']);

export function captionLines(dial: BirthDialState, opacity: number): BirthDialFrame['captions'] {
  const { memory, rests, nowMs, look } = dial;
  const { active } = dial.wheels;
  const [solar, lunar] = segmentsOf(dial).map((segments, place) =>
    memory
      .items(place as 0 | 1, segments, nowMs, look.isStill)
      .map((item) => (ofTheYear.has(item.segment.kind) ? item : { ...item, opacity })),
  );
  return [
    // A wheel that comes to rest lights up the other calendar's line, which it has moved.
    { items: solar!, isActive: active === 'outer', pulses: rests.lunar },
    { items: lunar!, isActive: active === 'inner', pulses: rests.solar },
  ];
}
