/*
 * Renders the page of one nayin, branch or star, alone or embedded in a volume. Names come from
 * natalNames and are there at once, while the longer notes come from the atlas pack, so sections
 * without text are left out until it arrives. The years are computed from the focus and the
 * present year. If the reader has a natal chart, their own year is marked in the lists and a
 * further section shows where the chart meets the entry.
 */
import { type ReactNode, useEffect, useId, useState } from 'react';
import type {
  AtlasNatalEntry,
  AtlasPack,
  AtlasStarEntry,
  Quote,
} from '#backend/packs/atlas-pack.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { nineStarEntry, nineStarYears, zodiacYears } from '#l10n/words/natal-terms.ts';
import { leaveForAtlas } from '#services/atlas.ts';
import type { NatalEntryArgs, NatalFocus } from '#services/atlas-args.ts';
import { openClassicsReader } from '#services/classics-reader.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { openNatalPage } from '#services/natal-page.ts';
import { useServices } from '#services/use-services.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { useValue } from '#ui/use-value.ts';
import { EntryFrame } from '../entry/entry-frame.tsx';
import { EntryHeading } from '../entry/entry-heading.tsx';
import { Prose, Section } from '../entry/section.tsx';
import { useAtlasPack } from '../entry/use-atlas-pack.ts';
import { useContentOpened } from '../entry/use-content-opened.ts';
import { useDay } from '../use-day.ts';
import { natalNames, pairsOfNayin } from './entry-names.ts';
import styles from './natal-entry-page.module.css';
import { NatalFigure } from './natal-figure.tsx';
import { pairYears } from './pair-years.ts';

interface NatalEntryPageProps extends NatalEntryArgs {
  /** Inside a volume, which adds what follows. */
  readonly isEmbedded?: boolean;
  /**
   * Handed on to the frame together with isEmbedded.
   */
  readonly tail?: ReactNode;
}

/**
 * The three lists name their index differently, so each needs its own search. The result is
 * undefined while the pack is absent or when it has no such entry.
 */
function noteIn(pack: AtlasPack | undefined, { kind, index }: NatalFocus) {
  const natal = pack?.natal;
  if (kind === 'nayin') return natal?.nayin.find((entry) => entry.index === index);
  if (kind === 'branch') return natal?.zodiac.find((entry) => entry.branchIndex === index);
  return natal?.stars.find((entry) => entry.k === index);
}

/** All there is to read about a nayin, a branch and its animal, or one of the nine stars. */
export function NatalEntryPage({ focus, fromAtlas, isEmbedded, tail }: NatalEntryPageProps) {
  const text = useText();
  const { chart } = useDay();
  // The wider type lets the page read the fields that stars alone have, as optional ones, without
  // asking for the kind again.
  const note: (AtlasNatalEntry & Partial<AtlasStarEntry>) | undefined = noteIn(
    useAtlasPack(),
    focus,
  );
  const { key, name, caption, above, below, yearsNote } = natalNames(text, focus);
  // The short line stands in as the motto until the note brings its own, and is empty while the
  // text set is not there.
  const line = useTextSet('natal')?.[key]?.line ?? '';
  // Stars have a built-in explanation to fall back on; a nayin or branch without a note has no
  // such section at all.
  const explanation = focus.kind === 'star' ? text(nineStarEntry(focus.index).explanation) : '';
  const body = note?.body ?? explanation;
  // Reported under the language-independent key, not the name shown.
  useContentOpened('natal', key);
  return (
    <EntryFrame
      title={name}
      titleAfter={300}
      figure={(width, isBeside) => (
        <NatalFigure {...{ focus, width }} caption={isBeside ? name : caption} />
      )}
      onAtlas={() => leaveForAtlas({ fromAtlas }, { volume: 'natal' })}
      atlasTestId="natal-detail-atlas"
      {...{ isEmbedded, tail }}
    >
      <FadeSlideIn>
        <EntryHeading {...{ above, name, below }} motto={note?.identityLine ?? line} />
      </FadeSlideIn>
      {body && (
        <Section title={text('entryWhatItIs')}>
          <Prose>{body}</Prose>
        </Section>
      )}
      {note?.origin && (
        <Section title={text('entryOrigins')}>
          <Prose>{note.origin}</Prose>
        </Section>
      )}
      {note?.quote && <Quotation key={key} {...{ focus, name }} quote={note.quote} />}
      <Section title={text('entryWhichYears')}>
        <Years {...{ focus, chart }} />
        <YearsNote>{yearsNote}</YearsNote>
      </Section>
      {chart && <AndYou {...{ focus, chart }} />}
      <KnowledgeRow kind={focus.kind} anchor={note?.kb[0]} />
    </EntryFrame>
  );
}

/**
 * For each kind, the usual knowledge page and the label of the link to it. A note may name a
 * better anchor, but the label stays.
 */
const knowledge: Readonly<Record<NatalFocus['kind'], readonly [string, FixedMessageKey]>> = {
  nayin: ['term.nayin', 'natalNayinOrigin'],
  branch: ['term.zodiac-lichun', 'natalZodiacAndSpringBegins'],
  star: ['term.nine-stars', 'natalWhatNineStarKiIs'],
};

interface KnowledgeRowProps extends Pick<NatalFocus, 'kind'> {
  readonly anchor: string | undefined;
}

/** What such names are about at all. */
function KnowledgeRow({ kind, anchor }: KnowledgeRowProps) {
  const text = useText();
  const type = useType();
  // The usual anchor serves when the note is absent or its list of anchors is empty.
  const [usual, label] = knowledge[kind];
  return (
    <Section title={text('entryRelated')}>
      <Pressable
        className={styles.row}
        style={type.plain(14, { em: 0.05 })}
        testId="natal-detail-kb-link"
        onTap={() => void openKnowledgeBasePage({ anchor: anchor ?? usual })}
      >
        {text(label)}
        <RowChevron />
      </Pressable>
    </Section>
  );
}

function YearsNote({ children }: { readonly children: string }) {
  const type = useType();
  return (
    <p className={styles.note} style={type.plain(12, { height: 1.6 })}>
      {children}
    </p>
  );
}

/**
 * The reference lists use other names than the focus kinds. Branch 3 becomes natal.zodiac.3, and
 * star 5 becomes natal.stars.4.
 */
const referenceLists = { nayin: 'nayin', branch: 'zodiac', star: 'stars' } as const;

/** Stars count from 1, the references as all lists from 0. */
const referenceTo = ({ kind, index }: NatalFocus): string =>
  `natal.${referenceLists[kind]}.${kind === 'star' ? index - 1 : index}`;

interface QuotationProps {
  readonly focus: NatalFocus;
  readonly name: string;
  readonly quote: Quote;
}

function Quotation({ focus, name, quote }: QuotationProps) {
  const text = useText();
  const type = useType();
  const { refs } = useServices().classics;
  // Asks for the references on mount. The void drops the returned value, which React would
  // otherwise take for a cleanup function.
  useEffect(() => void refs.load(), [refs]);
  // Undefined until the references are loaded or if none fits; the quotation then shows without
  // its link to the source.
  const passage = useValue(refs.current)?.atlas.get(referenceTo(focus));
  // The page keys this component by entry, so moving to another entry starts with the quotation
  // closed.
  const [isOpen, setOpen] = useState(false);
  // Ties the button to the panel for assistive technology. The panel stays in the document while
  // hidden, so the id has something to point to.
  const panelId = useId();
  return (
    <div className={styles.quotation}>
      <Pressable
        className={styles.toggle}
        style={type.plain(13.5, { em: 0.1 })}
        aria-expanded={isOpen}
        aria-controls={panelId}
        testId="natal-detail-quote-toggle"
        onTap={() => setOpen(!isOpen)}
      >
        {text('readerModeSourceText')}
        <RowChevron isOpen={isOpen} />
      </Pressable>
      <blockquote id={panelId} hidden={!isOpen}>
        <p style={type.serif(15, { height: 1.8, em: 0.08 })}>
          <ChineseNames>{quote.text}</ChineseNames>
        </p>
        <footer style={type.plain(11.5)}>
          <ChineseNames>{quote.source}</ChineseNames>
        </footer>
        {passage && (
          <Pressable
            className={styles.row}
            style={type.plain(13)}
            testId="natal-detail-source"
            onTap={() => void openClassicsReader(passage, name)}
          >
            {text('readSourceAction')}
            <RowChevron />
          </Pressable>
        )}
      </blockquote>
    </div>
  );
}

interface NatalPartProps {
  readonly focus: NatalFocus;
  readonly chart: NatalChart | undefined;
}

/**
 * A branch or star gets one list of years; a nayin gets one for each of its two pairs, headed by
 * the pillar's name.
 */
function Years({ focus, chart }: NatalPartProps) {
  const text = useText();
  const type = useType();
  // The year comes from the current solar term, matching the chart's solarTermYear, and so may
  // differ from the calendar year early in January.
  const presentYear = useDay().currentTerm.year;
  // Marks the reader's own year. Without a chart the comparison is with undefined and nothing is
  // marked. The fallback to undefined leaves the attribute off, where false would be written out
  // as data-own="false" and still match a selector for its presence.
  const list = (years: readonly number[]) => (
    <ul className={styles.years} style={type.plain(15)}>
      {years.map((year) => (
        <li key={year} data-own={year === chart?.solarTermYear || undefined}>
          {year}
          {year === chart?.solarTermYear && (
            <span className={styles.own} style={type.plain(11)}>
              {' '}
              {text('entryAndYou')}
            </span>
          )}
        </li>
      ))}
    </ul>
  );
  // These lists are built around the present year, whereas the pairs of a nayin need nothing but
  // their index.
  if (focus.kind === 'branch') return list(zodiacYears(focus.index, presentYear));
  if (focus.kind === 'star') return list(nineStarYears(focus.index, presentYear));
  return pairsOfNayin(focus.index).map((pair) => (
    <div key={pair.index} className={styles.pair}>
      <span style={type.serif(15)}>
        <ChineseNames>{pillarName(text, pair)}</ChineseNames>
      </span>
      {list(pairYears(pair.index))}
    </div>
  ));
}

interface Match {
  readonly title: string;
  readonly detail: string;
}

function AndYou({ focus, chart }: NatalPartProps & { readonly chart: NatalChart }) {
  const text = useText();
  const type = useType();
  // The day pillar may be missing from a chart, so it is checked before use; the year pillar is
  // taken as given.
  const { yearPillar, dayPillar } = chart;
  // Matches by year share one caption, made of the year pillar and the solar-term year. A match by
  // day shows the day pillar alone.
  const ofYear = (title: string): Match => ({
    title,
    detail: text('natalYearCaption', {
      year: pillarName(text, yearPillar),
      detail: String(chart.solarTermYear),
    }),
  });
  // Halving a pillar's index gives its nayin, so 10 and 11 both give 5; the remainder by 12 gives
  // the branch, so 13 gives 1. Stars are compared directly, as the chart and the focus use the
  // same count. A nayin can match twice, by year and by day.
  const matches: (Match | false | undefined)[] = {
    nayin: [
      yearPillar.index >> 1 === focus.index && ofYear(text('natalYearPillarNayin')),
      dayPillar &&
        dayPillar.index >> 1 === focus.index && {
          title: text('natalDayPillarNayin'),
          detail: pillarName(text, dayPillar),
        },
    ],
    branch: [yearPillar.index % 12 === focus.index && ofYear(text('natalZodiacAnimal'))],
    star: [chart.nineStar === focus.index && ofYear(text('natalStar'))],
  }[focus.kind];
  // Drops the false and undefined entries left by failed comparisons; the type guard tells the
  // compiler so.
  const shown = matches.filter((match): match is Match => Boolean(match));
  // With no match the section is left out, heading included.
  if (shown.length === 0) return null;
  return (
    <Section title={text('entryAndYou')}>
      {shown.map(({ title, detail }) => (
        <Pressable
          key={title}
          className={styles.row}
          testId="natal-detail-to-natal-page"
          onTap={() => void openNatalPage()}
        >
          <span>
            <span style={type.plain(14.5)}>{title}</span>{' '}
            <span className={styles.detail} style={type.plain(12)}>
              <ChineseNames>{detail}</ChineseNames>
            </span>
          </span>
          <RowChevron />
        </Pressable>
      ))}
    </Section>
  );
}
