/*
 * Heads a sign with a caption of one line and a button to close it. The caption joins a day, which
 * is the word for today or the lunar date, with the sign's position among the others, or with a
 * badge if the readings know it as an example.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { isCastOn } from '#days/sign-time.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { RoundCloseButton } from '#ui/controls/small-buttons.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import styles from './chrome.module.css';

interface SignTitleRowProps {
  readonly sign: SignResult;
  /**
   * Counts from 0, while the caption counts from 1: index 0 with a count of 3 gives position 1 of
   * 3. An example's caption uses neither number.
   */
  readonly index: number;
  readonly count: number;
  readonly onClose: () => void;
}

/** When a sign was cast, and which of how many it is, or that nobody cast it. */
export function SignTitleRow({ sign, index, count, onClose }: SignTitleRowProps) {
  const text = useText();
  const type = useType();
  const { platform, readings } = useServices();
  const { textScale } = useWindowData();
  // Takes the zone's offset at the very moment being checked, so the day stays right when the
  // offset changes.
  const isToday = useByClock((nowMs) =>
    isCastOn(sign, readingAt(nowMs, platform.zone.offsetMinutesAt(nowMs))),
  );
  const label = isToday ? text('todayWord') : lunarDateText(text, sign.calendar.lunarDate);
  // The end is cut off on small phones.
  const caption = readings.current.isExampleSign(sign.id)
    ? joinTexts(text, [text('sampleBadge'), label])
    : text('positionCaption', { label, position: index + 1, total: count });
  return (
    <div className={styles.titleRow}>
      <AnimatedText
        text={caption}
        alignment="center start"
        style={type.plain(textScale > 1.2 ? 11 : 12.5, { em: 0.16 })}
        maxLines={1}
        testId="full-sign-title"
      />
      <RoundCloseButton onTap={onClose} testId="full-sign-close" />
    </div>
  );
}
