/*
 * Draws a question with its quote mark, its photos and the double hour in which it was asked.
 * Being first sets the size of the writing, and being last marks the heading as the place for
 * focus. The text is also marked as the spot where a launched suggestion lands.
 */
import { hourBranchOf } from '#calendar/double-hours.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { PhotoPicture } from '#reading/card/photos/photo-picture.tsx';
import { useServices } from '#services/use-services.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { localReading } from './asked-days.ts';
import styles from './question-line.module.css';
import { questionSizes, useQuestionStyle } from './question-style.ts';

interface QuestionLineProps extends Pick<MessageView, 'body' | 'photos' | 'createdAtMs'> {
  /** The one that opened the conversation is written larger. */
  readonly isFirst: boolean;
  /** Where a listener goes on when what they pressed has gone. */
  readonly isLast: boolean;
}

export function QuestionLine({ body, photos, createdAtMs, isFirst, isLast }: QuestionLineProps) {
  const text = useText();
  const type = useType();
  // The hour is read in the zone of the device, with the offset that held when the question was
  // asked.
  const { hour } = localReading(useServices().platform.zone, createdAtMs);
  const when = doubleHourOfBranch(text, hourBranchOf(hour));
  // The flags become undefined when false because React would write data-first="false", and a
  // selector for the bare attribute would still match that.
  return (
    <div className={styles.question} data-first={isFirst || undefined}>
      <QuoteMark />
      <h3
        className={styles.text}
        style={useQuestionStyle(isFirst ? questionSizes.first : questionSizes.later)}
        data-launch-to
        data-first-focus={isLast || undefined}
        data-testid="ask-line-text"
      >
        {body}
      </h3>
      <Photos photos={photos} />
      <p className={styles.by} style={type.plain(11.5, { em: 0.14 })} data-testid="ask-line-by">
        {text('askQuestionLabel', { when })}
      </p>
    </div>
  );
}

/**
 * Two half circles of radius 72 around (72, 228) make the round part, which ends at the lower edge
 * of the box, 228 + 72 = 300. The tail is drawn from its left side. The second drop is the same
 * path moved 220 to the right.
 */
const drop =
  'M0 228a72 72 0 1 1 144 0 72 72 0 1 1-144 0M0 228C0 70 79 12 155-2L144 30C79 55 65 113 94 160Z';

/** Two drops with their tails, behind the beginning of the question. */
const QuoteMark = () => (
  <svg
    className={styles.mark}
    viewBox="0 0 360 300"
    aria-hidden="true"
    data-testid="ask-line-quote"
  >
    <path d={drop} />
    <path d={drop} transform="translate(220)" />
  </svg>
);

/**
 * Each mount is three quarters as wide as it is high: a height of 80 gives a width of 60. Both
 * sides are fixed, so the room is there before a picture has loaded.
 */
function Photos({ photos }: Pick<MessageView, 'photos'>) {
  const text = useText();
  const { thumbnailHeight } = useTabBarMetrics();
  // No photos, no box, so no empty block stands between the question and its hour.
  if (photos.length === 0) return null;
  return (
    <div className={styles.photos}>
      {photos.map((photo) => (
        <span
          key={photo.photoId}
          className={styles.mount}
          style={{ blockSize: thumbnailHeight, inlineSize: 0.75 * thumbnailHeight }}
        >
          <PhotoPicture photo={photo} label={text('keepsakeYourPhoto')} />
        </span>
      ))}
    </div>
  );
}
