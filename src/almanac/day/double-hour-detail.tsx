/*
 * Tells about one double-hour below the cells: its name, span, pillar, god and, on the present
 * day, how far it has come. Times arrive as seconds from the day's midnight and may lie outside
 * the day, so they are turned into clock readings with a word for the neighbouring day. Names and
 * explanations come from the glossary, with the segment's own words in place of names it lacks.
 */
import { floorMod } from '#base/numbers.ts';
import { msPerMinute } from '#calendar/clock-reading.ts';
import type { TimelineSegment } from '#calendar/day-division.ts';
import { phaseBefore, type ShichenPhase } from '#calendar/double-hours.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { godEntryId, useGlossary } from '../glossary/glossary.ts';
import { useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { doubleHourWord, LuckyDot } from './double-hour-cell.tsx';
import styles from './double-hours.module.css';
import { splitName } from './glossary-row.tsx';
import { useScrubbed } from './use-scrubbed.ts';

const secondsPerDay = 86_400;

/** 23:00, 24:00, or "Previous day 23:00". */
function hourBoundText(text: Text, seconds: number): string {
  // Without this the end of the day would wrap to 00:00 and be called the next day's.
  if (seconds === secondsPerDay) return withOwnClockMark(text, '24:00');
  const ofDay = floorMod(seconds, secondsPerDay);
  const parts = [ofDay / 3600, (ofDay % 3600) / 60].map(Math.floor).map(twoDigits);
  const time = withOwnClockMark(text, parts.join(':'));
  const day = Math.floor(seconds / secondsPerDay);
  if (day === 0) return time;
  return text('dayRelativeTime', { relativeDay: day < 0 ? 'previous' : 'next', time });
}

/**
 * The Record type makes a new phase a type error until it has a word.
 */
const phaseWords: Readonly<Record<ShichenPhase, FixedMessageKey>> = {
  early: 'dayPhaseEarly',
  past: 'dayPhasePastHalfway',
  ending: 'dayPhaseNearlyOver',
};

/** How far a double-hour has come. Midnight, where its segment may end, is the middle of 子. */
export function phaseAt({ key, endMs }: TimelineSegment, instantMs: number): ShichenPhase {
  // Rounded up, so a minute that has begun still counts as left: 30 seconds before the end gives
  // 1, not 0.
  const minutes = Math.ceil((endMs - instantMs) / msPerMinute);
  // The part before midnight ends halfway through 子, so the hour after midnight is added. At
  // 23:00, 60 minutes are left of the segment but 120 of the double-hour; without the addition it
  // would begin as half over.
  return phaseBefore(key === 'night-zi' ? minutes + 60 : minutes);
}

interface DoubleHourDetailProps {
  readonly segment: TimelineSegment;
  /** The sun of the sky stands in it. */
  readonly isCurrent: boolean;
}

/** When a double-hour is, and what the almanac thinks of it. */
export function DoubleHourDetail({ segment, isCurrent }: DoubleHourDetailProps) {
  const { scrub, almanac, date, dayNumber, today } = useDay();
  const text = useText();
  const type = useType();
  const glossary = useGlossary();
  const { startSeconds, endSeconds, huangdao, isHuangdao } = segment;
  const stage = useScrubbed(scrub, () => {
    // A phase compares with the present, so other days and a tapped double-hour that isn't the
    // current one get none.
    if (!isCurrent || dayNumber !== today) return undefined;
    return phaseWords[phaseAt(segment, almanac.instantAt(date, scrub.minute))];
  });
  // May be undefined, so each use below has a fallback or is left out.
  const entry = glossary(segment.key);
  const god = glossary(godEntryId(huangdao));
  // A 子 that runs from -3600 to 3600 becomes the previous day's 23:00, a dash and 01:00. The span
  // is set left to right so that its order holds in right-to-left languages too.
  const span = [startSeconds, endSeconds].map((seconds) => hourBoundText(text, seconds)).join('–');
  // Missing explanations are filtered out, so the day pillar's line may stand alone. Each line is
  // its own key, which needs the lines to differ.
  return (
    <div className={styles.detail} data-testid="day-hour-detail">
      <div className={styles.facts} style={type.plain(12.5, { height: 1.6 })}>
        <Pressable
          style={type.serif(17)}
          testId="day-hour-knowledge"
          onTap={() => void openKnowledgeBasePage({ anchor: 'term.shichen' })}
        >
          <ChineseNames>{entry?.name ?? doubleHourWord(text, segment)}</ChineseNames>{' '}
          <ForwardChevron />
        </Pressable>
        {entry?.alias && <span style={type.plain(12)}>{entry.alias}</span>}
        <span dir="ltr">{span}</span>
        <span style={type.serif(14)}>
          <ChineseNames>{segment.pillar}</ChineseNames>
        </span>
        <span className={styles.god} style={type.serif(13)}>
          {isHuangdao && <LuckyDot />}
          <ChineseNames>{splitName(god?.name ?? huangdao)[0]}</ChineseNames>
        </span>
        {stage && (
          <span className={styles.stage} style={type.plain(11.5)}>
            {text(stage)}
          </span>
        )}
      </div>
      {[
        entry?.brief,
        god?.brief,
        text('dayPillarValue', { pillarText: pillarName(text, { name: segment.dayPillar }) }),
      ]
        .filter(Boolean)
        .map((line) => (
          <DayLine key={line} size={11} tone="faint">
            {line}
          </DayLine>
        ))}
    </div>
  );
}
