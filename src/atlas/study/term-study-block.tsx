/*
 * Sums up one solar term in up to three blocks: its pentads, an action, and the signs cast in it.
 * Names and dates come from the day and the word tables at once, while glosses and actions wait
 * for the atlas pack, which may come late. Each row opens the term's route at the matching
 * section.
 */
import type { DayContext } from '#days/day-context.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { shortDays } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadNames, pentadOrdinalLabel, pentadPhenologyName } from '#l10n/words/pentads.ts';
import type { TermSection } from '#services/deep-link.ts';
import { useKeptSignsComputed } from '#services/kept-signs.ts';
import { openRoute } from '#services/routes.ts';
import { hexagramCharacterOrTitle } from '#signs/tables/hexagram-meanings.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import { signsById } from '../entry/kept-signs.tsx';
import { useAtlasPack } from '../entry/use-atlas-pack.ts';
import { pentadsOf, shownTerm } from '../term/term-timing.ts';
import { latestText } from './latest-text.ts';
import styles from './study-block.module.css';
import { StudyBlock, StudyBlockList, StudyBlockRow } from './study-block.tsx';
import { useEarly } from './use-early.ts';

interface TermStudyBlockProps {
  /** 0 for 立春. */
  readonly term: number;
  readonly day: DayContext;
  readonly isFirstShow?: boolean;
}

/** A solar term in short: its pentads, something to do, and the signs that were cast in it. */
export function TermStudyBlock({ term: index, day, isFirstShow }: TermStudyBlockProps) {
  const text = useText();
  const type = useType();
  const shown = shownTerm(day, index);
  const { term } = shown;
  // A pack that arrives 300 ms after the text came into view is taken; one that first arrives
  // after 1500 ms is left out for as long as this component stays mounted, so that no gloss or
  // action pushes the text away. Without a pack, entry is undefined and both are missing.
  const entry = useEarly(useAtlasPack())?.terms.find(({ name }) => name === term.name);
  const { pentads, present } = pentadsOf(shown, day);
  // The action goes by the present pentad, so place 2 brings action 2, both counted from 0. With
  // no present pentad the first action stands in.
  const action = entry?.actions[present ?? 0];
  // Until the kept signs have been computed the tallies are not read: met stays undefined, and the
  // block of signs stays away.
  const met = useKeptSignsComputed() ? day.tallies.terms.get(term.name) : undefined;
  const [latest] = signsById(day, met?.signIds);
  // The year goes along with the index, since a term comes back every year and the route should
  // open the one shown here.
  const open = (section: TermSection) =>
    void openRoute('atlasTerm', { term: index, year: term.year, section });
  // All rows are worked out before any is drawn, since a cell carries not only its own text but
  // also that of its whole column.
  const columns = pentads.map(({ firstDate, lastDate }, place) => ({
    ordinal: pentadOrdinalLabel(text, place),
    name: pentadPhenologyName(text, index, place),
    dates: shortDays(text, firstDate, lastDate),
  }));
  /** All rows have their dates in the same place: beside the longest name, or below it. */
  const cell = (place: number, name: keyof (typeof columns)[number]) => ({
    'data-column': columns.map((row) => row[name]).join('\n'),
    children: columns[place]![name],
  });
  return (
    <StudyBlockList isFirstShow={isFirstShow}>
      <StudyBlock title={text('threePentads')} name="pentads">
        {pentads.map(({ startMs }, place) => {
          // The pentads must stand in the same order as in the table of names, as place serves for
          // both. The gloss is then found by name, so the pack's own order does not matter; it is
          // drawn for the present pentad only.
          const known = pentadNames[index]![place];
          const gloss = entry?.pentads.find(({ name }) => name === known)?.gloss;
          return (
            <Pressable
              key={startMs}
              className={styles.pentad}
              press={{ scale: 1, opacity: 0.7 }}
              aria-current={place === present || undefined}
              testId={`study-pentad-${place}`}
              onTap={() => open('pentads')}
            >
              <span className={styles.ordinal} style={type.plain(12)} {...cell(place, 'ordinal')} />{' '}
              <span className={styles.pentadWords}>
                <span
                  className={styles.pentadName}
                  style={type.display(15, { height: 1.3 })}
                  {...cell(place, 'name')}
                />{' '}
                <span className={styles.quiet} style={type.plain(12)} {...cell(place, 'dates')} />
                {place === present && gloss && (
                  <span className={styles.gloss} style={type.plain(12.5, { height: 1.6 })}>
                    {gloss}
                  </span>
                )}
              </span>
            </Pressable>
          );
        })}
      </StudyBlock>
      {action && (
        <StudyBlock title={text('solarTermInDailyLife')} name="daily">
          <StudyBlockRow testId="study-daily" onTap={() => open('daily')}>
            <span className={styles.value} style={type.serif(15, { height: 1.7 })}>
              {action}
            </span>
          </StudyBlockRow>
        </StudyBlock>
      )}
      {met && met.count > 0 && (
        <StudyBlock title={text('meInThisTerm')} name="signs">
          <StudyBlockRow testId="study-term-signs" onTap={() => open('signs')}>
            <span className={styles.value} style={type.plain(13, { height: 1.6 })}>
              <Facts>
                {joinTexts(text, [
                  text('meCardsCast', { count: met.count }),
                  latest &&
                    `${latestText(text, latest)} ${hexagramCharacterOrTitle(text, latest.reading.primary)}`,
                ])}
              </Facts>
            </span>
          </StudyBlockRow>
        </StudyBlock>
      )}
    </StudyBlockList>
  );
}
