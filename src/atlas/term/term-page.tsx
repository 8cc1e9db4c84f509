/*
 * Lays out the reading page of one solar term: heading, essay, place in the year, pentads,
 * actions, links, kept signs and the neighbouring terms. TermPage takes one day from useDay and
 * one ShownTerm from shownTerm, and hands the same two down, so that the parts agree on the moment
 * and on the year. What depends on the atlas pack is filled in from the pack's entry for the term,
 * while names, dates and status come from the calendar and the message texts. Taps lead out
 * through openRoute, leaveForAtlas or the caller's onOpen.
 */
import type { ReactNode } from 'react';
import { localDateOfTerm, type SolarTermTime } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { oneDecimal } from '#l10n/decimals.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { clockText, longDate, shortDay } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { useText } from '#l10n/use-text.tsx';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { leaveForAtlas } from '#services/atlas.ts';
import type { TermArgs } from '#services/atlas-args.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import { ActionList } from '../entry/action-list.tsx';
import { EntryFrame } from '../entry/entry-frame.tsx';
import { EntryHeading } from '../entry/entry-heading.tsx';
import { KeptSigns, signsById } from '../entry/kept-signs.tsx';
import { KnowledgeChips, termKnowledge } from '../entry/knowledge-chips.tsx';
import { Section } from '../entry/section.tsx';
import { useAtlasPack } from '../entry/use-atlas-pack.ts';
import { useContentOpened } from '../entry/use-content-opened.ts';
import { ProgressTrack } from '../figures/marks.tsx';
import { DeclinationStrip } from '../figures/strip/declination-strip-view.tsx';
import { useDay } from '../use-day.ts';
import { Essay } from './essay.tsx';
import { Pentads } from './pentads.tsx';
import { TermHero } from './term-hero.tsx';
import styles from './term-page.module.css';
import { termTagline } from './term-tagline.ts';
import {
  isNowIn,
  type ShownTerm,
  seasonPosition,
  shownTerm,
  termPageStatus,
  termProgress,
} from './term-timing.ts';

interface TermPageProps extends TermArgs {
  /**
   * Gets the whole neighbour and not just its index, so the caller can pass on its year too. With
   * the index alone, shownTerm would choose the year from the present day, which may be another
   * one than the reader is in.
   */
  readonly onOpen: (term: SolarTermTime) => void;
  /** Inside a volume, which adds what follows. */
  readonly isEmbedded?: boolean;
  readonly tail?: ReactNode;
}

/** All there is to read about a solar term, and when it is. */
export function TermPage(props: TermPageProps) {
  const { term: index, year, section, ringAngle, fromAtlas, onOpen, isEmbedded, tail } = props;
  const text = useText();
  const day = useDay();
  const pack = useAtlasPack();
  // The year may be missing. If the present term has index 23 and belongs to year 2025, index 3
  // then gives the term of 2026, but index 20 that of 2025.
  const shown = shownTerm(day, index, year);
  const { term } = shown;
  // Undefined until the pack is there, and also if it has no term of this name. The page stands
  // without it: the tagline falls back to termTagline, the pentads get no glosses, and the essay
  // and the actions are left out.
  const entry = pack?.terms.find(({ name }) => name === term.name);
  const name = solarTermNameOf(text, term.name);
  useContentOpened('term', String(index));
  // A term without a tally gives undefined here, not an empty list, so signsById has to accept
  // both.
  const signs = signsById(day, day.tallies.terms.get(term.name)?.signIds);
  // An early return must not be put before this one: the note at the end calls the useType hook
  // within the JSX, and React needs the same hooks in the same order at each render.
  return (
    <EntryFrame
      title={name}
      figure={(width) => <TermHero {...{ term, day, width, ringAngle }} />}
      onAtlas={() => leaveForAtlas({ fromAtlas }, { volume: 'terms' })}
      atlasTestId="term-detail-atlas"
      {...{ section, isEmbedded, tail, arrived: pack }}
    >
      <FadeSlideIn index={1}>
        <TermHeading
          {...{ shown, day, name }}
          tagline={entry?.oneLiner ?? termTagline(text, index)}
        />
      </FadeSlideIn>
      {entry && entry.essay.length > 0 && <Essay key={index} paragraphs={entry.essay} />}
      <FadeSlideIn index={2}>
        <Span {...{ shown, day }} />
      </FadeSlideIn>
      <Pentads {...{ shown, day }} glosses={entry?.pentads ?? []} />
      {entry && entry.actions.length > 0 && (
        <Section title={text('solarTermInDailyLife')} name="daily" testId="term-detail-actions">
          <ActionList actions={entry.actions.slice(0, 3)} />
        </Section>
      )}
      <KnowledgeChips links={termKnowledge} testId="term-detail-kb" />
      <KeptSigns
        title={text('solarTermYourCards', { term: name })}
        signs={signs}
        day={day}
        detail={({ input }) => input.question?.trim() ?? ''}
        moreLabel={(count) => text('solarTermMoreCards', { count })}
        name="signs"
        testId="term-detail-signs"
      />
      <Neighbours {...{ shown, onOpen }} />
      <p className={styles.note} style={useType().plain(12, { height: 1.7 })}>
        {text('solarTermTimingNote')}
      </p>
    </EntryFrame>
  );
}

/**
 * The day is the moment against which the term is measured. A part should use it and not read the
 * clock itself, or its words could disagree with those of its siblings.
 */
interface TermPartProps {
  readonly shown: ShownTerm;
  readonly day: DayContext;
}

function TermHeading(props: TermPartProps & { readonly name: string; readonly tagline: string }) {
  const { shown, day, name, tagline } = props;
  const text = useText();
  const type = useType();
  const { term } = shown;
  // While the term runs this is where the Sun stands now, with a decimal; before and after, it is
  // the degree at which the term begins. isNowIn counts the starting instant as within and the
  // next term's start as outside.
  const longitude = isNowIn(shown, day)
    ? oneDecimal(text, day.sunLongitude)
    : String(term.longitude);
  // A clock without a zone id follows the device, and the line then says so in general words
  // instead of naming a zone.
  const { zoneId } = day.clock;
  const when = zoneId ? timeZoneLabel(text, zoneId) : text('deviceTimeZone');
  // One date serves both the words and the day that a tap opens, so the two cannot differ. It is
  // the local date of the term's start, not today's.
  const date = localDateOfTerm(term);
  return (
    <>
      <EntryHeading
        above={text('solarTermLongitudeLine', {
          longitude,
          detail: seasonPosition(text, term.index),
        })}
        name={name}
        below={tagline}
      />
      <Pressable
        className={styles.start}
        style={type.plain(13, { height: 1.6, em: 0.06 })}
        testId="term-open-day"
        onTap={() => void openRoute('day', { date, backLabel: name })}
      >
        {longDate(text, date)} <bdi className={styles.time}>{clockText(text, term.localStart)}</bdi>
        {text('solarTermBeginsAt', { when })}
      </Pressable>
    </>
  );
}

/** Where the year stands, and how far the term has come. */
function Span({ shown, day }: TermPartProps) {
  const text = useText();
  const type = useType();
  // There is no size before the div has been measured, so the div is rendered in any case and the
  // strip waits for its width. The strip marks the present term and the Sun of today even when
  // another term is being read; the track below it measures the term shown.
  const [ref, size] = useSize<HTMLDivElement>();
  // Used for both ends of the track. A term has no end of its own: it lasts until the next one
  // starts, so the right end carries the next term's name and starting time.
  const end = ({ name, localStart }: SolarTermTime) => (
    <span>
      <span className={styles.term} style={type.display(12.5)}>
        {solarTermNameOf(text, name)}
      </span>{' '}
      <span className={styles.part}>
        {shortDay(text, localStart)} <bdi>{clockText(text, localStart)}</bdi>
      </span>
    </span>
  );
  return (
    <Section title={text('termInYearLabel')}>
      <div ref={ref}>
        {size && (
          <DeclinationStrip
            width={size.width}
            sunLongitude={day.sunLongitude}
            termIndex={day.currentTerm.index}
          />
        )}
      </div>
      <ProgressTrack progress={termProgress(shown, day)} />
      <div className={styles.ends} style={type.plain(11.5, { height: 1.5 })}>
        {end(shown.term)}
        {end(shown.next)}
      </div>
      <p
        className={styles.status}
        style={type.plain(12.5, { em: 0.06 })}
        data-testid="term-detail-status"
      >
        {termPageStatus(text, shown, day)}
      </p>
      <Pressable
        className={styles.today}
        style={type.plain(12.5)}
        testId="term-today-day"
        onTap={() => {
          // The local date of the moment that the page holds, the same one from which the status
          // line counts its days. It does not depend on the term shown.
          const date = day.clock.localDate(day.instantMs);
          void openRoute('day', { date, backLabel: solarTermNameOf(text, shown.term.name) });
        }}
      >
        {text('todayWord')} <ForwardChevron />
      </Pressable>
    </Section>
  );
}

/**
 * Leads to the terms on either side, as shownTerm found them. The links do not open a route
 * themselves; that is left to onOpen.
 */
function Neighbours({
  shown,
  onOpen,
}: Pick<TermPartProps, 'shown'> & Pick<TermPageProps, 'onOpen'>) {
  const text = useText();
  const type = useType();
  const { sound } = useServices();
  // Builds either button; the side decides the chevron, the spoken label and the test id. The
  // name's size is set in em, as 14/12 of the surrounding 12, so that it keeps its proportion if
  // the text around it is scaled.
  const button = (neighbour: SolarTermTime, which: 'previous' | 'next') => {
    const name = solarTermNameOf(text, neighbour.name);
    // The direction is put into words for the spoken label, as the visible button shows it by a
    // chevron alone.
    const label = which === 'next' ? 'nextSolarTermLabel' : 'previousSolarTermLabel';
    return (
      <Pressable
        className={styles.neighbour}
        aria-label={joinSpokenParts(text, [name, text(label)])}
        testId={`term-detail-${which}`}
        onTap={() => {
          sound.selectionHaptic();
          onOpen(neighbour);
        }}
      >
        <FittedText lines={2} style={type.plain(12)}>
          <span className={styles.part}>
            {which === 'previous' && <BackChevron />}{' '}
            <span style={{ ...type.display(14, { em: 0.1 }), fontSize: `${14 / 12}em` }}>
              {name}
            </span>
          </span>{' '}
          <span className={styles.part}>
            {shortDay(text, neighbour.localStart)} {which === 'next' && <ForwardChevron />}
          </span>
        </FittedText>
      </Pressable>
    );
  };
  return (
    <nav className={styles.neighbours}>
      <FittedFrame>
        {button(shown.previous, 'previous')}
        {button(shown.next, 'next')}
      </FittedFrame>
    </nav>
  );
}
