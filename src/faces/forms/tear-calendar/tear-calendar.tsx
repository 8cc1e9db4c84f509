/*
 * Shows the calendar page of the frame's instant, and lets the page before it fall when the clock
 * passes 23:00. Three layers lie on each other: the current page, the torn leaf while it falls,
 * and the pad, so that the leaf drops from under the binding. The ymd of the page tells one page
 * from the next, and isTornOff decides whether a change of page is worth a fall. The two still
 * layers are repainted by the content of their input, while the leaf runs on its own.
 */
import { useMemo } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { wholeDate } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { browserWindow } from '#platform/window.ts';
import type { DeskFrame } from '#services/desk-frame.ts';
import { Painted } from '#ui/icons/painted.tsx';
import {
  type DeviceLayout,
  freeAreasAvoidingDisplayFeatures,
  heightOf,
  type Size,
  widthOf,
} from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { nightRedSkin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourTextOf } from '../../desk/face-texts.ts';
import { useFaceLetters } from '../../desk/use-face-letters.ts';
import { useLeaving, useMayMove } from '../../desk/use-leaving.ts';
import './calendar-numerals.css';
import { type Paper, paintPad, paintTearSheet, type TearSheet } from './paint-tear.ts';
import { tearLabels } from './tear-labels.ts';
import { buildTearPage, padSheetCount, type TearPage } from './tear-page.ts';
import { TornLeaf } from './torn-leaf.tsx';

/** A page is torn off by the clock alone, and not when somebody looks again later. */
const freshMs = 2000;

/**
 * The offset must be unchanged, since a change of zone or clock is no end of a day, and the
 * earlier frame must lie within its own page. For a page ending at 23:00:00, a frame at 23:00:01
 * tears it off; one at 23:00:02 is 2000 ms late and just swaps the page.
 */
function isTornOff(before: Shown, { instantMs, moment }: DeskFrame): boolean {
  const sinceEndMs = instantMs - before.page.endsAtMs;
  return (
    before.frame.moment.offsetMinutes === moment.offsetMinutes &&
    before.frame.instantMs < before.page.endsAtMs &&
    sinceEndMs >= 0 &&
    sinceEndMs < freshMs
  );
}

const pageOf = ({ instantMs, moment }: DeskFrame): TearPage =>
  buildTearPage(instantMs, moment.offsetMinutes);

function paperIn(layout: DeviceLayout): Paper {
  const free = freeAreasAvoidingDisplayFeatures(layout);
  // The smaller ratio lets 594 by 432 units fit both ways: 1188 by 700 gives min(2, 1.62) = 1.62.
  // The width stays that of the whole free area, so rows are centred in it.
  const scale = Math.min(widthOf(free) / 594, heightOf(free) / 432);
  return { left: free.left, top: free.top, width: widthOf(free), scale };
}

function isNightAt({ instantMs, moment, skin }: DeskFrame, isDark: boolean): boolean {
  const { hour } = readingAt(instantMs, moment.offsetMinutes);
  // One reason is enough: at 22:30 the page is dark even in a light window. The hours run from
  // 22:00 up to, but not including, 6:00.
  return isDark || hour >= 22 || hour < 6 || skin.name === nightRedSkin.name;
}

const sheetOf = (
  text: Text,
  { page, frame }: Shown,
  look: Pick<TearSheet, 'paper' | 'isNight'>,
): TearSheet => ({
  ...look,
  labels: tearLabels(text, page, frame),
  dayOfMonth: page.date.day,
  language: languageOfText(text),
});

interface Shown {
  readonly page: TearPage;
  readonly frame: DeskFrame;
}

function TearCalendarFace({ frame }: FaceProps) {
  const text = useText();
  const layout = useDeviceLayout();
  useFaceLetters('Tessavel Calendar Numerals', '0123456789');
  const isNight = isNightAt(frame, useValue(browserWindow.darkMode));
  // Shared by both pages. The leaving one is built from its own earlier frame, so it keeps its
  // date and double hour, but takes paper and light from now.
  const look = { paper: paperIn(layout), isNight };
  const shown: Shown = { page: pageOf(frame), frame };
  const { page } = shown;
  // Asked at the change of page and again when the leaf is rendered, so a leaf on its way
  // disappears once movement is no longer allowed.
  const mayMove = useMayMove(frame);
  const { leaving, onGone } = useLeaving(
    shown,
    page.ymd,
    (before) => mayMove && isTornOff(before, frame),
  );
  const { size } = layout;
  return (
    <div data-testid="tear-calendar-paper">
      <Still size={size} input={sheetOf(text, shown, look)} paint={paintTearSheet} />
      {leaving && mayMove && (
        <TornLeaf size={size} sheet={sheetOf(text, leaving, look)} onGone={onGone} />
      )}
      <Still
        size={size}
        input={{ isNight, sheetCount: padSheetCount(page), scale: look.paper.scale }}
        paint={paintPad}
      />
    </div>
  );
}

/**
 * The input is compared as JSON, so whatever changes the picture must show up in that string. A
 * function or an undefined property would be lost, and a change in it would not repaint.
 */
interface StillProps<Input> {
  readonly size: Size;
  readonly input: Input;
  readonly paint: (pen: Pen, size: Size, input: Input) => void;
}

/** Painted anew only when it would look different. */
function Still<Input>({ size, input, paint }: StillProps<Input>) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: equal inputs look the same
  const draw = useMemo(
    () => (pen: Pen, room: Size) => paint(pen, room, input),
    [JSON.stringify(input), paint],
  );
  return (
    <div style={{ position: 'absolute', inset: 0 }}>
      <Painted {...size} paint={draw} />
    </div>
  );
}

export const tearCalendar: DeskForm = {
  Face: TearCalendarFace,
  fillsWindow: true,
  speak: (text, frame) =>
    joinSpokenParts(text, [
      // Beside the time stands the date of the clock, which the page is ahead of from 23:00 on.
      wholeDate(text, readingAt(frame.instantMs, frame.moment.offsetMinutes)),
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
    ]),
};
