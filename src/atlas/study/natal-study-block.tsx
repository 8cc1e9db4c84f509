/*
 * Studies one of the sixty pairs: its name, nayin, animal and years, then the user's star and
 * pillars if there is a birth chart, and last a way to this year's pair. The pair's number drives
 * the first block, while the day adds the chart and the current year. Entries open through onEntry
 * and a change of pair goes up through onPair, so the caller holds what is shown.
 */
import { sexagenaryPairOf, yearPairOf } from '#calendar/sexagenary.ts';
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import {
  localizedNayinName,
  localizedNineStarLabel,
  localizedZodiacAnimal,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { openNatalEntry } from '#services/atlas.ts';
import type { NatalFocus } from '#services/atlas-args.ts';
import { openNatalPage } from '#services/natal-page.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import { pairYears } from '../pairs/pair-years.ts';
import { NameSeal } from './name-seal.tsx';
import styles from './study-block.module.css';
import { LabelledRow, StudyBlock, StudyBlockList } from './study-block.tsx';

/**
 * The labels of the rows that can stand in the column, those of Own included. Both blocks must
 * build this list alike, or their texts would begin at different places; the last two labels count
 * only when there is a chart to show them.
 */
const labelsOf = (text: Text, hasChart: boolean): readonly string[] => [
  text('nayinLabel'),
  text('yearAnimalLabel'),
  text('natalYearsHeading'),
  ...(hasChart ? [text('nineStarsTitle'), text('fourPillarsTitle')] : []),
];

interface NatalStudyBlockProps {
  /** 0 for 甲子. */
  readonly pair: number;
  readonly day: DayContext;
  readonly isFirstShow?: boolean;
  /** Shows another pair in its place. */
  readonly onPair: (pair: number) => void;
  /** Where an entry opens; left out, as a page. */
  readonly onEntry?: (focus: NatalFocus) => void;
}

/** A pair of stem and branch in short, and what the user was born under. */
export function NatalStudyBlock(props: NatalStudyBlockProps) {
  const { pair, day, isFirstShow, onPair, onEntry = openNatalEntry } = props;
  const text = useText();
  const type = useType();
  const lines = useTextSet('natal');
  const { chart, currentTerm } = day;
  // The pair runs from 0 to 59, and the rows below derive their entries from it: two neighbours
  // share a nayin, and the branch repeats after twelve. Pair 40 thus opens nayin 40 >> 1 = 20 and
  // branch 40 % 12 = 4.
  const entry = sexagenaryPairOf(pair);
  const thisYear = yearPairOf(currentTerm.year);
  // The user's own year wins over the present one: when both are pair 40, the title names the year
  // pillar and the seal appears. Without a chart the left side is undefined, so no pair is the
  // user's own.
  const isOwn = chart?.yearPillar.index === pair;
  const labels = labelsOf(text, chart !== undefined);
  const name = joinTexts(text, [pillarName(text, entry), localizedNayinName(text, entry.nayin)]);
  return (
    <StudyBlockList isFirstShow={isFirstShow}>
      <StudyBlock
        title={text(
          isOwn
            ? 'atlasYourYearPillar'
            : pair === thisYear.index
              ? 'natalThisYear'
              : 'thisCellLabel',
        )}
        name="pair"
      >
        <p className={styles.pair} style={type.display(17, { height: 1.5, em: 0.12 })}>
          <span>
            <Facts>{name}</Facts>
          </span>
          {isOwn && <NameSeal />}
        </p>
        <LabelledRow
          column={labels}
          label={text('nayinLabel')}
          testId="study-natal-nayin"
          onTap={() => onEntry({ kind: 'nayin', index: pair >> 1 })}
        >
          {lines?.[entry.nayin]?.line}
        </LabelledRow>
        <LabelledRow
          column={labels}
          label={text('yearAnimalLabel')}
          testId="study-natal-zodiac"
          onTap={() => onEntry({ kind: 'branch', index: pair % 12 })}
        >
          {lines?.[entry.branch]?.line}
        </LabelledRow>
        <LabelledRow column={labels} label={text('natalYearsHeading')} testId="study-natal-years">
          <Facts>{joinTexts(text, pairYears(pair).map(String))}</Facts>
        </LabelledRow>
      </StudyBlock>
      {chart && <Own {...{ chart, onEntry }} />}
      {pair !== thisYear.index && (
        <Pressable
          className={styles.thisYear}
          style={type.plain(13, { em: 0.06 })}
          testId="study-natal-this-year"
          onTap={() => onPair(thisYear.index)}
        >
          <ChineseNames>
            {text('natalThisYearSummary', {
              part1: pillarName(text, thisYear),
              part2: localizedNayinName(text, thisYear.nayin),
              part3: localizedZodiacAnimal(text, thisYear.animal),
            })}
          </ChineseNames>
        </Pressable>
      )}
    </StudyBlockList>
  );
}

interface OwnProps {
  readonly chart: NatalChart;
  readonly onEntry: (focus: NatalFocus) => void;
}

/**
 * Drawn only when there is a chart, which is why it can ask labelsOf for the full list outright.
 * The star opens through onEntry like the entries above, but the pillars go to the natal page
 * whatever the caller passed.
 */
function Own({ chart, onEntry }: OwnProps) {
  const text = useText();
  const type = useType();
  const labels = labelsOf(text, true);
  const { yearPillar, monthPillar, dayPillar, hourPillar } = chart;
  // The text set may not be there yet, or may hold no line for this star: the label then stands
  // alone, without the point that would join the two.
  const starLine = useTextSet('natal')?.[chart.nineStarName]?.line;
  const pillars = [yearPillar, monthPillar, dayPillar, hourPillar];
  return (
    <StudyBlock title={text('natalYours')} name="natal">
      <LabelledRow
        column={labels}
        label={text('nineStarsTitle')}
        testId="study-natal-star"
        onTap={() => onEntry({ kind: 'star', index: chart.nineStar })}
      >
        <span style={type.plain(13.5, { height: 1.6, weight: 600 })}>
          {localizedNineStarLabel(text, chart.nineStarName)}
        </span>
        {starLine && pointBetween + starLine}
      </LabelledRow>
      <LabelledRow
        column={labels}
        label={text('fourPillarsTitle')}
        testId="study-natal-pillars"
        onTap={() => void openNatalPage()}
      >
        <Facts>
          {joinTexts(
            text,
            pillars.map((pillar) => pillar && pillarName(text, pillar)),
          )}
        </Facts>
      </LabelledRow>
    </StudyBlock>
  );
}
