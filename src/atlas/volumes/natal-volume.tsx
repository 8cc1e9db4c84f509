/*
 * Shows the sixty pairs as a ring and a table, with the pillars of the birth chart marked if there
 * is one. The parent holds the place, a pair and perhaps an entry, and each choice replaces it
 * whole through `onPlace`. A tap on the ring or in the table chooses a pair; opening a nayin,
 * branch or star puts its entry beside the ring, or leads to a route where there is no split.
 * Pairs are counted from 0 to 59 throughout and from 1 only in the heading.
 */
import { type ReactNode, useId, useState } from 'react';
import { type SexagenaryPair, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  localizedNayinName,
  localizedZodiacAnimal,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { entryNumeral } from '#l10n/words/natal-terms.ts';
import type { NatalFocus } from '#services/atlas-args.ts';
import { openRoute } from '#services/routes.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { EntryHeading } from '../entry/entry-heading.tsx';
import { NatalEntryPage } from '../pairs/natal-entry-page.tsx';
import { pairYears } from '../pairs/pair-years.ts';
import { NatalRingView } from '../rings/natal-ring-view.tsx';
import { NatalStudyBlock } from '../study/natal-study-block.tsx';
import styles from './natal-volume.module.css';
import { useSettled } from './use-settled.ts';
import { AtlasVolumeFrame, type DetailsWish, useIsVolumeSplit } from './volume-frame.tsx';
import volumeStyles from './volumes.module.css';

/**
 * Both parts may be missing: without a pair the volume falls back on the year pillar, and without
 * an entry the detail is about the pair.
 */
export interface NatalPlace {
  /** The one that the user has chosen or asked for. */
  readonly pair?: number | undefined;
  /** What is read beside the ring. */
  readonly entry?: NatalFocus;
}

interface NatalVolumeProps {
  readonly day: DayContext;
  readonly header: ReactNode;
  readonly wish: DetailsWish;
  readonly place: NatalPlace;
  readonly onPlace: (place: NatalPlace) => void;
}

/**
 * Each holds the chart's field, the words for the user's own pair, and the short label for the
 * legend. The order matters: `pillarKeyOf` takes the first match, so a pair that is both year and
 * day pillar is called the year's.
 */
const pillars = [
  ['yearPillar', 'atlasYourYearPillar', 'yearTitle'],
  ['monthPillar', 'atlasYourMonthPillar', 'monthTitle'],
  ['dayPillar', 'atlasYourDayPillar', 'dayUnitLabel'],
  ['hourPillar', 'atlasYourHourPillar', 'pillarHourShort'],
] as const satisfies readonly (readonly [keyof NatalChart, FixedMessageKey, FixedMessageKey])[];

/** Which of the user's pillars a pair is. */
const pillarKeyOf = (chart: NatalChart | undefined, index: number): FixedMessageKey | undefined =>
  pillars.find(([pillar]) => chart?.[pillar]?.index === index)?.[1];

/**
 * Two neighbouring pairs share one nayin, so halving gives its index: pairs 4 and 5 both give 2,
 * and 58 and 59 give 29.
 */
const nayinFocus = (pair: number): NatalFocus => ({ kind: 'nayin', index: pair >> 1 });

/** The sixty pairs of stem and branch, with the user's own marked. */
export function NatalVolume({ day, header, wish, place, onPlace }: NatalVolumeProps) {
  const text = useText();
  const { chart } = day;
  const isSplit = useIsVolumeSplit();
  // Without a chosen pair the ring stands at the year pillar, and without a chart at the first of
  // the sixty.
  const { pair = chart?.yearPillar.index ?? 0, entry } = place;
  // Only the page about the pair goes by this value; ring, table and the line above it follow
  // `pair` at once.
  const shown = useSettled(pair);
  // Until somebody opens or closes it, it is open where there is room for it.
  const [tableChoice, setTableChoice] = useState<boolean | undefined>(wish.isOpen || undefined);
  // `??` lets a table closed by hand stay closed where there is a split. A wish that isn't open
  // was turned into undefined above, as false would count as such a choice.
  const isTableOpen = tableChoice ?? isSplit;
  // Leaves out the entry on purpose: a new pair brings the detail back from a nayin, branch or
  // star to the pair itself.
  const choose = (next: number) => onPlace({ pair: next });
  // With a split, a nayin also moves the pair to the first of the two that share it: index 2 gives
  // pair 4, even if 5 was chosen. A branch or star keeps the pair. Without a split the place isn't
  // touched, so the ring is as it was when the user comes back.
  const open = (focus: NatalFocus) => {
    if (isSplit) onPlace({ pair: focus.kind === 'nayin' ? 2 * focus.index : pair, entry: focus });
    else void openRoute('atlasNatal', { focus, fromAtlas: true });
  };

  const content = (
    <FadeSlideIn index={2}>
      <ChosenPair {...{ pair, chart }} onOpen={() => open(nayinFocus(pair))} />
      {chart && <PillarLegend chart={chart} />}
      {!chart && <BirthInvite />}
      <PairTable
        {...{ pair, chart }}
        isOpen={isTableOpen}
        onToggle={() => setTableChoice(!isTableOpen)}
        onChoose={choose}
      />
    </FadeSlideIn>
  );
  // The entry's kind becomes the name of the ring's prop, so `{ kind: 'star', index: 3 }` arrives
  // as `star={3}`. In the detail the keys make React build a new page for another entry or pair
  // instead of reusing the old one with its state; the kind belongs in the key because a branch
  // and a star can have the same index.
  return (
    <AtlasVolumeFrame
      {...{ header, wish, content }}
      figure={(side) => (
        <NatalRingView
          {...{ side, pair }}
          birth={chart}
          {...(entry && { [entry.kind]: entry.index })}
          onPair={choose}
          onOpen={(chosen) => open(nayinFocus(chosen))}
          onBranch={(index) => open({ kind: 'branch', index })}
          onStar={(index) => open({ kind: 'star', index })}
          testId="atlas-natal-ring"
        />
      )}
      detail={(tail) =>
        entry ? (
          <NatalEntryPage
            key={`${entry.kind}${entry.index}`}
            focus={entry}
            isEmbedded
            tail={tail}
          />
        ) : (
          <div key={shown} className={styles.detail} data-testid="entry-scroll">
            <div className={styles.heading}>
              <EntryHeading
                above={text('sexagenaryPairNumber', {
                  numberText: entryNumeral(shown + 1),
                  number: shown + 1,
                })}
                name={pillarName(text, sexagenaryPairOf(shown))}
              />
            </div>
            <NatalStudyBlock pair={shown} day={day} onPair={choose} onEntry={open} />
            {tail}
          </div>
        )
      }
    />
  );
}

interface PairProps {
  /**
   * An index from 0 to 59, as in the table below.
   */
  readonly pair: number;
  readonly chart: NatalChart | undefined;
}

function ChosenPair({ pair, chart, onOpen }: PairProps & { readonly onOpen: () => void }) {
  const text = useText();
  const type = useType();
  const entry = sexagenaryPairOf(pair);
  // Undefined if the pair is none of the user's pillars or there is no chart; the line then shows
  // the hint about the ring in another style.
  const own = pillarKeyOf(chart, pair);
  return (
    <Pressable
      className={styles.chosen}
      aria-description={text('atlasOpenEntry')}
      testId="atlas-natal-selrow"
      onTap={onOpen}
    >
      <span style={type.display(18, { height: 1.4 })}>
        <Facts
          end={
            <span className={styles.leadsOn}>
              <RowChevron />
            </span>
          }
        >
          {joinTexts(text, [
            pillarName(text, entry),
            localizedNayinName(text, entry.nayin),
            localizedZodiacAnimal(text, entry.animal),
          ])}
        </Facts>
      </span>{' '}
      <span className={own ? styles.own : styles.hint} style={type.plain(12)}>
        <Facts>{text(own ?? 'atlasWheelHint')}</Facts>
      </span>
    </Pressable>
  );
}

/** What marks the user's own pairs on the ring: a frame for the year, dots for the others. */
function PillarLegend({ chart }: { readonly chart: NatalChart }) {
  const text = useText();
  const type = useType();
  return (
    <ul className={styles.legend} style={type.plain(12)} data-testid="atlas-natal-legend">
      {pillars.map(([pillar, , label]) => {
        // A pillar that the chart lacks gets no item in the legend.
        const own = chart[pillar];
        return (
          own && (
            <li key={pillar} data-mark={pillar === 'yearPillar' ? 'frame' : 'dot'}>
              <span>
                <ChineseNames>{`${text(label)} ${pillarName(text, own)}`}</ChineseNames>
              </span>
            </li>
          )
        );
      })}
    </ul>
  );
}

/**
 * Takes the legend's place while there is no chart, and leads to where the birth is entered.
 */
function BirthInvite() {
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.invite}
      style={type.plain(13, { height: 1.5 })}
      testId="atlas-natal-invite"
      onTap={() => void openRoute('natalEdit', {})}
    >
      {text('natalBirthYearPlacePrompt')}
      <RowChevron />
    </Pressable>
  );
}

interface PairTableProps extends PairProps {
  readonly isOpen: boolean;
  readonly onToggle: () => void;
  readonly onChoose: (pair: number) => void;
}

/**
 * Worked out once when the module loads, as the pairs depend on nothing that the user can change.
 * Position and `index` are expected to agree.
 */
const pairs: readonly SexagenaryPair[] = Array.from({ length: 60 }, (_, index) =>
  sexagenaryPairOf(index),
);

/**
 * The rows are there even while the table is closed, since `isOpen` only sets `hidden`. The state
 * lies with the volume, which decides whether the table starts open.
 */
function PairTable({ pair, chart, isOpen, onToggle, onChoose }: PairTableProps) {
  const text = useText();
  const type = useType();
  // Names the list for the toggle's `aria-controls`.
  const listId = useId();
  return (
    <>
      <Pressable
        className={volumeStyles.toggle}
        style={type.display(15)}
        aria-expanded={isOpen}
        aria-controls={listId}
        testId="atlas-natal-table-toggle"
        onTap={onToggle}
      >
        {text('sexagenaryTableTitle')}
        <RowChevron isOpen={isOpen} />
      </Pressable>
      <KeyWalk id={listId} hidden={!isOpen} label={text('sexagenaryTableTitle')}>
        {pairs.map((entry) => {
          const { index } = entry;
          // Marks the row and adds the pillar's words to it; `joinTexts` gets undefined in their
          // place for all other pairs.
          const own = pillarKeyOf(chart, index);
          // Both bounds are included. A pair comes round every sixty years, so of 1924, 1984 and
          // 2044, which all belong to pair 0, the last two stay.
          const years = pairYears(index).filter((year) => year >= 1931 && year <= 2069);
          return (
            <Pressable
              key={index}
              className={styles.row}
              aria-current={index === pair || undefined}
              data-own={own !== undefined || undefined}
              press={{ scale: 1, opacity: 0.7 }}
              testId={`atlas-natal-table-row-${index}`}
              {...keyStop(index === pair)}
              onTap={() => onChoose(index)}
            >
              <span className={styles.pairName} style={type.serif(14)}>
                <ChineseNames>{pillarName(text, entry)}</ChineseNames>
              </span>{' '}
              <span className={styles.words} style={type.plain(12.5, { height: 1.4 })}>
                <Facts>
                  {joinTexts(text, [
                    localizedNayinName(text, entry.nayin),
                    localizedZodiacAnimal(text, entry.animal),
                    own && text(own),
                  ])}
                </Facts>
              </span>{' '}
              <bdi className={styles.years} style={type.plain(12)}>
                {years.join(' / ')}
              </bdi>
            </Pressable>
          );
        })}
      </KeyWalk>
    </>
  );
}
