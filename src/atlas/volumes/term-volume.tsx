/*
 * Shows a solar year's terms as a ring and as a list by season, and one term in detail. The chosen
 * term is kept as a whole object with its year and start, since the page beside can lead to the
 * same term of another year. Taps on the ring and in the list give a mere index, which is looked
 * up among the day's terms. The filter for terms with cards only turns the others pale in both
 * views and removes none.
 */
import { type ReactNode, useState } from 'react';
import { yearPairOf } from '#calendar/sexagenary.ts';
import { type SolarTermTime, solarTerms } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { clockText } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { useText } from '#l10n/use-text.tsx';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { pentadPhenologyName } from '#l10n/words/pentads.ts';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { openRoute } from '#services/routes.ts';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SegmentedChoice } from '#ui/controls/segmented-choice.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { EclipticRingView } from '../rings/ecliptic-ring-view.tsx';
import { useSunArrival } from '../term/sun-arrival.ts';
import { TermPage } from '../term/term-page.tsx';
import { useSettled } from './use-settled.ts';
import { AtlasVolumeFrame, type DetailsWish, useIsVolumeSplit } from './volume-frame.tsx';
import styles from './volumes.module.css';

interface TermVolumeProps {
  readonly day: DayContext;
  readonly header: ReactNode;
  readonly wish: DetailsWish;
}

/** The terms of the present solar year, as a ring and as a list of its seasons. */
export function TermVolume({ day, header, wish }: TermVolumeProps) {
  const text = useText();
  const type = useType();
  const isSplit = useIsVolumeSplit();
  // With its year: the one before 立春, and after 大寒, is of another than the ring.
  const [term, setTerm] = useState(day.currentTerm);
  const { sunOf, moving } = useSunArrival({ delayMs: 260 });
  const [onlySigned, setOnlySigned] = useState(false);
  // The page beside goes by this value, the ring by `term` itself.
  const shown = useSettled(term);
  const met = day.tallies.terms;
  // The tallies are kept by name, but ring and list need indices, so the names are looked up in
  // the table of terms. The size of this set is also the number on the filter.
  const signed = new Set(solarTerms.flatMap(({ name }, index) => (met.has(name) ? [index] : [])));
  // `undefined` leaves all terms as they are; a set turns pale whatever isn't in it.
  const highlighted = onlySigned ? signed : undefined;
  // Takes the term from the ring's own year, even if the page beside was showing it in another.
  // The index has to be one of `day.terms`, as nothing checks it here.
  const choose = (index: number) => setTerm(day.terms[index]!);
  const open = (index: number) => {
    choose(index);
    // Read from the list and not from `term`, which in this closure is still the one chosen
    // before: React applies `setTerm` only with the next render.
    const { year } = day.terms[index]!;
    if (!isSplit) void openRoute('atlasTerm', { term: index, year, fromAtlas: true });
  };
  // The heading's year is that of the current term and doesn't change with the chosen one.
  const { year } = day.currentTerm;
  // Without a zone of its own the clock goes by the device, and the note below the list says so.
  const { zoneId } = day.clock;
  const content = (
    <FadeSlideIn index={2}>
      {met.size > 0 && (
        <div className={styles.filter}>
          <SegmentedChoice
            label={text('allSolarTermsTitle')}
            items={[
              { value: false, label: text('allChoiceLabel'), testId: 'atlas-term-chip-all' },
              {
                value: true,
                label: text('atlasTermFilterWithCards'),
                badge: signed.size,
                testId: 'atlas-term-chip-signed',
              },
            ]}
            selected={onlySigned}
            onSelect={setOnlySigned}
          />
        </div>
      )}
      <TermList
        {...{ day, highlighted }}
        chosen={isSplit ? term.index : day.currentTerm.index}
        onOpen={open}
      />
      <p className={styles.note} style={type.plain(12, { height: 1.7 })}>
        {text('atlasTermStartNote', {
          timeZone: zoneId ? timeZoneLabel(text, zoneId) : text('deviceTimeZone'),
        })}
      </p>
    </FadeSlideIn>
  );
  // The ring gets the day's terms with the chosen one put in its slot, so that a term from another
  // year appears with its own dates. `with` returns a copy and leaves `day.terms` as it is.
  // `dayOfTerm` counts from one: on the first day `daysIntoTerm` is 0 and the ring is given 1. The
  // page's key is the start in milliseconds, because the index alone would be the same for one
  // term in two years.
  return (
    <AtlasVolumeFrame
      header={
        <>
          {header}
          <p
            className={styles.year}
            style={type.display(15, { em: 0.08 })}
            data-testid="atlas-term-year"
          >
            <ChineseNames>
              {text('atlasYearOf', { yearName: pillarName(text, yearPairOf(year)), year })}
            </ChineseNames>
          </p>
        </>
      }
      {...{ wish, content }}
      figure={(side) => (
        <EclipticRingView
          {...{ side, highlighted, moving }}
          term={term.index}
          currentTerm={day.currentTerm}
          dayOfTerm={day.daysIntoTerm + 1}
          terms={day.terms.with(term.index, term)}
          sun={() => sunOf(day)}
          onTerm={choose}
          onOpen={open}
          testId="atlas-ring"
        />
      )}
      detail={(tail) => (
        <TermPage
          key={shown.startMs}
          term={shown.index}
          year={shown.year}
          onOpen={setTerm}
          isEmbedded
          tail={tail}
        />
      )}
    />
  );
}

interface TermListProps {
  readonly day: DayContext;
  /**
   * Indices of terms, not names; undefined if no filter is on.
   */
  readonly highlighted: ReadonlySet<number> | undefined;
  /**
   * Decides which row is the key stop, and nothing else: what is marked as current is the day's
   * term. Without a split the two are the same.
   */
  readonly chosen: number;
  readonly onOpen: (term: number) => void;
}

/**
 * The words are also the ends of message keys, as in `atlasSeasonSpring`, and their order decides
 * which terms each season gets.
 */
const seasons = ['Spring', 'Summer', 'Autumn', 'Winter'] as const;

function TermList(props: TermListProps) {
  const { day } = props;
  const text = useText();
  const type = useType();
  return (
    <KeyWalk label={text('allSolarTermsTitle')}>
      {seasons.map((season, place) => {
        // Six terms to a season: Spring takes 0 to 5, Winter, at place 3, takes 18 to 23. This
        // relies on `day.terms` beginning with the first term of spring and holding 24; with
        // fewer, `terms[5]!` in the heading would fail.
        const terms = day.terms.slice(6 * place, 6 * place + 6);
        return (
          <section key={season}>
            <h2 className={styles.season} style={type.display(11.5, { em: 0.2 })}>
              <ChineseNames>
                {text('atlasSeasonRange', {
                  season: text(`atlasSeason${season}`),
                  start: solarTermNameOf(text, terms[0]!.name),
                  end: solarTermNameOf(text, terms[5]!.name),
                })}
              </ChineseNames>
            </h2>
            {terms.map((term) => (
              <TermRow key={term.index} {...props} term={term} />
            ))}
          </section>
        );
      })}
    </KeyWalk>
  );
}

function TermRow(props: TermListProps & { readonly term: SolarTermTime }) {
  const { day, highlighted, chosen, onOpen, term } = props;
  const text = useText();
  const type = useType();
  const { index, name, localStart } = term;
  // By index alone; the rows before it count as past.
  const isCurrent = index === day.currentTerm.index;
  // Undefined for a term without a tally, and the row then shows no number of cards. The lookup is
  // by name, like the filter's.
  const count = day.tallies.terms.get(name)?.count;
  return (
    <Pressable
      className={styles.row}
      aria-current={isCurrent ? 'date' : undefined}
      data-past={index < day.currentTerm.index || undefined}
      data-pale={(highlighted && !highlighted.has(index)) || undefined}
      press={{ scale: 1, opacity: 0.7 }}
      testId={`atlas-term-row-${index}`}
      {...keyStop(index === chosen)}
      onTap={() => onOpen(index)}
    >
      <span className={styles.words}>
        <span className={styles.name} style={type.display(15, { em: 0.08 })}>
          {solarTermNameOf(text, name)}
        </span>{' '}
        <span className={styles.when} style={type.plain(13)}>
          {text('atlasTermStartDateTime', {
            month: String(localStart.month),
            day: localStart.day,
            time: clockText(text, localStart),
          })}
        </span>{' '}
        <span className={styles.about} style={type.plain(12, { height: 1.4 })}>
          {pentadPhenologyName(text, index, 0)}
        </span>
      </span>{' '}
      {count !== undefined && (
        <span className={styles.count} style={type.plain(11)}>
          {text('cardCountLabel', { cardCount: count })}
        </span>
      )}
    </Pressable>
  );
}
