/*
 * Lists the user's own signs that belong to an entry of the atlas, as rows that open the sign
 * viewer. The signs are first looked up by id among those of the day; the list then shows a few
 * and unfolds to the rest on a tap. Each row builds its words once and uses them both for the eye
 * and for a screen reader.
 */
import { type ReactNode, useState } from 'react';
import { isSameDate } from '#calendar/gregorian.ts';
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { longDate, shortDay } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { openSignViewer, signSlip } from '#services/sign-viewer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramChangeInText } from '#signs/tables/hexagram-meanings.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import styles from './kept-signs.module.css';
import { Section } from './section.tsx';

const shownAtFirst = 5;

/** The signs of these ids that are still on the shelf, in their order. */
export function signsById(day: DayContext, ids: readonly string[] = []): readonly SignResult[] {
  // To ask the day for its signs would compute all of them.
  if (ids.length === 0) return [];
  // Indexed once, so that each id is found without going through the shelf again.
  const byId = new Map(day.signs.map((sign) => [sign.id, sign]));
  // An id without a sign adds nothing, as the empty list is flattened away: for ids c, x, a and a
  // shelf of a, b, c the result is c, a.
  return ids.flatMap((id) => byId.get(id) ?? []);
}

interface KeptSignsProps {
  readonly title: string;
  readonly signs: readonly SignResult[];
  readonly day: DayContext;
  /** What else is to be said of a sign. */
  readonly detail: (sign: SignResult) => string;
  /**
   * Gets the number of signs still hidden, not of all.
   */
  readonly moreLabel: (count: number) => string;
  readonly name: string;
  /**
   * Also the stem of the id of the button for more, which ends in `-more`.
   */
  readonly testId: string;
}

/** The user's own signs that belong to an entry. */
export function KeptSigns(props: KeptSignsProps): ReactNode {
  const { title, signs, day, detail, moreLabel, name, testId } = props;
  const type = useType();
  // Goes one way only: once unfolded, the list stays so until it is mounted anew.
  const [showsAll, setShowsAll] = useState(false);
  // Without signs the heading goes as well, so no empty section is left.
  if (signs.length === 0) return null;
  const shown = showsAll ? signs : signs.slice(0, shownAtFirst);
  // With 8 signs, 5 are shown and 3 hidden; with 5 or fewer this is 0 and the button is left out.
  const hidden = signs.length - shown.length;
  return (
    <Section title={title} name={name} testId={testId}>
      <div className={styles.signs}>
        {shown.map((sign) => (
          <SignRow key={sign.id} {...{ sign, signs, day, detail }} />
        ))}
      </div>
      {hidden > 0 && (
        <Pressable
          className={styles.more}
          style={type.plain(13, { em: 0.08 })}
          testId={`${testId}-more`}
          onTap={() => setShowsAll(true)}
        >
          {moreLabel(hidden)}
        </Pressable>
      )}
    </Section>
  );
}

/**
 * A row takes the whole list besides its own sign, because the viewer is opened with all of them,
 * including those still hidden here.
 */
interface SignRowProps extends Pick<KeptSignsProps, 'signs' | 'day' | 'detail'> {
  readonly sign: SignResult;
}

function SignRow({ sign, signs, day, detail }: SignRowProps) {
  const text = useText();
  const type = useType();
  const { civil, lunarDate } = sign.calendar;
  // Today comes from the instant and clock of the given day, so the rows agree with the rest of
  // the page.
  const today = day.clock.localDate(day.instantMs);
  // The year is left out for signs of the current year.
  const date = civil.year === today.year ? shortDay(text, civil) : longDate(text, civil);
  const method = keptMethodLabel(text, sign.input.methodKind);
  // The order in which the parts are read and spoken: date, lunar date, method, then what the
  // entry adds.
  const about = [date, lunarDateText(text, lunarDate), method, detail(sign)];
  const title = hexagramChangeInText(text, sign.reading);
  // The mark for today compares civil dates, not ids, so each sign cast on the same date as this
  // one gets it. Without such a sign no row is marked.
  const latest = day.latestSignOfDay;
  return (
    <Pressable
      className={styles.sign}
      press={{ scale: 0.98 }}
      aria-label={joinSpokenParts(text, [signListTitle(text, sign), joinTexts(text, about)])}
      testId={`kept-sign-${sign.id}`}
      onTap={() => void openSignViewer(sign, { signs, source: 'hall', flies: true })}
    >
      <span className={styles.slip} {...signSlip(sign.id)} />
      <span className={styles.words}>
        <span style={type.display(16, { em: 0.1 })}>
          <ChineseNames>{title}</ChineseNames>
          {latest && isSameDate(latest.calendar.civil, civil) && (
            <span className={styles.today} style={type.plain(10, { em: 0.1 })}>
              {' '}
              {text('todayWord')}
            </span>
          )}
        </span>{' '}
        <span className={styles.about} style={type.plain(12, { height: 1.5 })} dir="auto">
          <Facts>{joinTexts(text, about)}</Facts>
        </span>
      </span>
      <RowChevron />
    </Pressable>
  );
}
