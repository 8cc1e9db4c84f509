/*
 * Offers earlier signs akin to the open one in a section that folds. The candidates come from the
 * shelf, or from samples, and the ranking leaves out the sign itself and returns two at the most.
 * The closed heading already names them; opened, each row shows title, question, date and a mark
 * for favorites, and a tap hands the sign to the caller. Whether the list is open is the only
 * state kept here.
 */
import { useId, useState } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useFromReadings } from '#services/use-from-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramChangeInText } from '#signs/tables/hexagram-meanings.ts';
import { entryPromptText } from '#signs/words/entry-prompt-text.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { PaperLayer } from '../paper/paper-layer.tsx';
import styles from './related-readings.module.css';
import { relatedSignsFor } from './related-signs.ts';

interface RelatedReadingsProps {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  readonly onOpen: (sign: SignResult) => void;
}

/** Earlier signs that show the same hexagrams. */
export function RelatedReadings({ sign, readings, onOpen }: RelatedReadingsProps) {
  const text = useText();
  const type = useType();
  const [isOpen, setOpen] = useState(false);
  // Ties the toggle to its list for screen readers. The list stays in the document while closed,
  // merely hidden, so the id always has something to point to.
  const listId = useId();
  // For a sign that goes from 1 to 2, an earlier 1 to 2 comes first, then one from 1 to 5, then
  // one that starts at 2 or also ends there. The callback reads just the sign and the readings,
  // and both are listed as its dependencies.
  const related = useFromReadings(
    () => relatedSignsFor(sign, readings.shelfSignsOrSamples),
    [sign, readings],
  );
  // With nothing akin there is no section, not even a heading. The hooks stand above, since they
  // must run on every render.
  if (related.length === 0) return null;

  // Heading and rows share this, so a sign has the same title in both.
  const titleOf = (each: SignResult) => relatedSignTitle(text, each, readings);
  return (
    <PaperLayer kind="block">
      <section className={styles.related} data-testid="deep-related">
        <h2 className={styles.heading}>
          <Pressable
            className={styles.toggle}
            style={type.plain(13, { height: 1.5, em: 0.06 })}
            press={{ scale: 1, opacity: 0.7 }}
            aria-expanded={isOpen}
            aria-controls={listId}
            testId="deep-related-toggle"
            onTap={() => setOpen(!isOpen)}
          >
            <span className={styles.label}>{text('cardRelatedCards')}</span>{' '}
            <span className={styles.names}>
              <ChineseNames>{joinTexts(text, related.map(titleOf))}</ChineseNames>
            </span>
            <RowChevron isOpen={isOpen} />
          </Pressable>
        </h2>
        <div id={listId} hidden={!isOpen}>
          {related.map((each) => (
            <Pressable
              key={each.id}
              className={styles.row}
              press={{ scale: 1, opacity: 0.7 }}
              testId="deep-related-sign"
              onTap={() => onOpen(each)}
            >
              <span className={styles.title} style={type.plain(14.5, { height: 1.5 })}>
                <ChineseNames>{titleOf(each)}</ChineseNames>
                {entryPromptText(each) && (
                  <span className={styles.question} dir="auto" style={type.plain(12.5)}>
                    {`  ${entryPromptText(each)}`}
                  </span>
                )}
              </span>{' '}
              <DateLabel sign={each} />
              {readings.isSignFavorite(each.id) && (
                <span className={styles.kept} style={type.plain(12.5)}>
                  {text('shelfFilterKept')}
                </span>
              )}
            </Pressable>
          ))}
        </div>
      </section>
    </PaperLayer>
  );
}

function relatedSignTitle(text: Text, { id, reading }: SignResult, readings: ScopeReadings) {
  const joiner = ` ${text('relatingConnector')} `;
  // The user's own title wins. One that is missing, empty or made of spaces alone falls back to
  // the hexagrams, which is why this is || and not ??.
  return readings.customEntryTitle(id)?.trim() || hexagramChangeInText(text, reading, { joiner });
}

function DateLabel({ sign: { calendar } }: { readonly sign: SignResult }) {
  const { zone } = useServices().platform;
  const text = useText();
  const type = useType();
  // The current year where the device is: the offset is asked for the same moment that is read, as
  // it may differ over the year.
  const thisYear = useByClock((nowMs) => readingAt(nowMs, zone.offsetMinutesAt(nowMs)).year);
  // Picks the wording by position: 0 is this year, 1 is last year. From 2 on, and for a negative
  // difference, the list has no entry and the wording is "other", which can use the year itself.
  const yearsAgo = thisYear - calendar.civil.year;
  return (
    <span className={styles.date} style={type.plain(12.5, { em: 0.08 })}>
      {text('yearGroupHeader', {
        relativeYear: ['this', 'last'][yearsAgo] ?? 'other',
        year: String(calendar.civil.year),
        detail: lunarDateText(text, calendar.lunarDate),
      })}
    </span>
  );
}
