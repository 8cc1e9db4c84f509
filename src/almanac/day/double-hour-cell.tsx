/*
 * Draws one double-hour as a radio button, either as a tile of a grid or as a piece of a strip,
 * and supplies the word for it that the detail below also uses. The cell keeps no state: what is
 * current and what is shown come in as props, and a tap goes back out through a callback. Only the
 * bar of the current strip cell follows the scrubbed minute by itself.
 */
import { useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import type { TimelineSegment } from '#calendar/day-division.ts';
import { branches } from '#calendar/sexagenary.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch, languageOfText, pillarName } from '#l10n/words/calendar-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useDay } from './day-context.ts';
import styles from './double-hours.module.css';

/** 子, or Rat hour; before midnight it has a name of its own. */
export function doubleHourWord(text: Text, { key, branch }: TimelineSegment): string {
  // Has to come before the branch is looked at, since this segment's branch is 子 too and would
  // give the ordinary name.
  if (key === 'night-zi') return text('lateZiHour');
  return readsHan(languageOfText(text))
    ? branch
    : doubleHourOfBranch(text, branches.indexOf(branch));
}

interface DoubleHourCellProps {
  readonly segment: TimelineSegment;
  /**
   * Index among the day's segments, used here for the test id.
   */
  readonly place: number;
  /** On a strip, its width is its length. */
  readonly look: 'tile' | 'strip';
  /** The sun of the sky stands in it. */
  readonly isCurrent: boolean;
  /** What is said below is about it. */
  readonly isShown: boolean;
  readonly onTap: () => void;
}

export function DoubleHourCell(props: DoubleHourCellProps) {
  const { segment, place, look, isCurrent, isShown, onTap } = props;
  const text = useText();
  const type = useType();
  const word = doubleHourWord(text, segment);
  // A strip, or a language that doesn't read Han, shows the bare branch. The full word is still in
  // the label for screen readers.
  const hasRoom = look === 'tile' && readsHan(languageOfText(text));
  const isStrip = look === 'strip';
  const stemSize = isStrip ? (segment.branch === '子' ? 9 : 10.5) : 10;
  // False would be written out as data-current="false" and still match a selector for the
  // attribute, so undefined is passed to leave it off.
  return (
    <Pressable
      className={styles[look]}
      press={false}
      role="radio"
      aria-checked={isShown}
      aria-label={joinTexts(text, [word, pillarName(text, { name: segment.pillar })])}
      data-current={isCurrent || undefined}
      testId={`day-hour-${place}`}
      onTap={onTap}
    >
      <span className={styles.stem} style={type.serif(stemSize, { height: 1.6 })}>
        {segment.stem}
      </span>
      <span className={styles.branch} style={type.serif(15, { height: 1.6 })}>
        {hasRoom ? word : segment.branch}
      </span>
      <span className={styles.mark}>{segment.isHuangdao && <LuckyDot />}</span>
      {isCurrent && (isStrip ? <PassedBar segment={segment} /> : <span className={styles.bar} />)}
    </Pressable>
  );
}

export const LuckyDot = () => <span className={styles.dot} />;

/** How much of the double-hour has passed, followed on every frame. */
function PassedBar({ segment: { startMs, endMs } }: Pick<DoubleHourCellProps, 'segment'>) {
  const { scrub, almanac, date } = useDay();
  const bar = useRef<HTMLSpanElement>(null);
  // A layout effect sets the first scale before the browser paints. Later changes go straight to
  // the element's style, without rendering the cell again for each frame.
  useLayoutEffect(() => {
    const follow = () => {
      const passedMs = almanac.instantAt(date, scrub.minute) - startMs;
      // 30 minutes into a double-hour of 120 gives "0.25 1", a quarter of the width at full
      // height. The clamp keeps the bar empty or full when the scrubbed minute lies outside the
      // segment.
      bar.current!.style.scale = `${clamp(passedMs / (endMs - startMs), 0, 1)} 1`;
    };
    follow();
    return scrub.listen(follow);
  }, [scrub, almanac, date, startMs, endMs]);
  return <span ref={bar} className={styles.passed} />;
}
