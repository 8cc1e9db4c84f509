/*
 * Shows one search hit as a tappable row: a small picture of the sign, the snippet with its
 * matches marked, and a line telling where the words come from and when. The picture depends on
 * the sign, the text and the look, while the snippet depends on the query, so the two are worked
 * out apart. The row is memoized and compares its props by identity.
 */
import { memo, useMemo } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { slipDayText, slipTitleOf, slipTitleText } from '../slip/slip-face.ts';
import { thumbnailMarks } from '../slip/slip-marks.ts';
import { SlipPicture, useSlipLook } from '../slip/slip-picture.tsx';
import styles from './hit-row.module.css';
import { markMatches } from './marked-text.ts';
import type { SignHit } from './shelf-result.ts';

/** The lunar date of an instant on this device; nothing outside the years of the calendar. */
function dayLunarDateText(text: Text, timeMs: number, zone: DeviceZone): string {
  // The offset is asked for at the time of the hit and not for now, so a note written in summer
  // time keeps its own day when it is read in winter.
  const lunarDate = lunarDateIfKnown(readingAt(timeMs, zone.offsetMinutesAt(timeMs)));
  return lunarDate ? lunarDateText(text, lunarDate) : '';
}

/**
 * Used both to lay out the marks and to size the picture, so the two must stay one value.
 */
const thumbnail = { width: 40, height: 72 };

interface HitRowProps {
  readonly found: SignHit;
  /**
   * Must already be plain, because markMatches expects it so.
   */
  readonly query: string;
  /**
   * Keeps the test ids apart when several hits belong to the same sign.
   */
  readonly place: number;
  /**
   * Pass the same function on each render, or the memo around the row has no effect.
   */
  readonly onOpen: (found: SignHit) => void;
}

/** A note or message in which the words were found, beside the sign that it belongs to. */
export const HitRow = memo(function HitRow({ found, query, place, onOpen }: HitRowProps) {
  const { hit, sign } = found;
  const text = useText();
  const type = useType();
  const { zone } = useServices().platform;
  const look = useSlipLook();
  // The query is not among the dependencies, so typing another letter marks the snippet anew
  // without laying out the thumbnail again.
  const { name, marks } = useMemo(() => {
    const title = slipTitleOf(text, sign);
    const day = slipDayText(text, sign);
    return { name: slipTitleText(title), marks: thumbnailMarks(thumbnail, title, { day, look }) };
  }, [text, sign, look]);
  const when = dayLunarDateText(text, hit.timeMs, zone);
  const origins = {
    note: when,
    question: text('askQuestionLabel', { when }),
    answer: text('askAnswerLabel', { when }),
  };
  // Notes are told apart first; of the rest, what the assistant wrote is an answer and anything
  // else a question.
  const origin = hit.kind === 'note' ? 'note' : hit.isFromAssistant ? 'answer' : 'question';
  return (
    <li className={styles.row}>
      <Pressable
        className={styles.hit}
        press={{ scale: 0.99 }}
        testId={`shelf-hit-${sign.id}-${place}`}
        onTap={() => onOpen(found)}
      >
        <span className={styles.card} role="img" aria-label={name}>
          <SlipPicture {...thumbnail} marks={marks} />
        </span>
        <span className={styles.words}>
          <span style={type.plain(13.5, { height: 1.5 })}>
            {markMatches(hit.snippet, query).map((piece, index) =>
              piece.isMatch ? <mark key={index}>{piece.text}</mark> : piece.text,
            )}
          </span>
          <span
            className={styles.origin}
            style={type.plain(10.5, { height: 1.4 })}
            data-kind={hit.kind}
            data-testid={`shelf-hit-origin-${sign.id}-${place}`}
          >
            {origins[origin]}
          </span>
        </span>
      </Pressable>
    </li>
  );
});
