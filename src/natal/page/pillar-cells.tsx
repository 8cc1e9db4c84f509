/*
 * Lays out the known pillars of a birth as tappable cells, each with its characters, its nayin and
 * its hidden stems. pillarItems picks the pillars and the notes on solar time, and PillarCells
 * sets them in couples. The longest note is handed to each cell to keep its room, so the cells of
 * a row line up. Where the day is known but not the hour, an invitation to add it takes the free
 * place.
 */
import { hiddenStems } from '#calendar/hidden-stems.ts';
import type { SexagenaryPair } from '#calendar/sexagenary.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedNayinName, pillarName, stemName } from '#l10n/words/calendar-names.ts';
import { openAtlasPage } from '#services/atlas.ts';
import { openRoute } from '#services/routes.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './natal-page.module.css';

interface NatalPillarItem {
  readonly label: FixedMessageKey;
  readonly pillar: SexagenaryPair;
  /** What the Sun at the birthplace has to do with it. */
  readonly mark?: string | undefined;
}

function pillarItems(text: Text, chart: NatalChart): readonly NatalPillarItem[] {
  const { monthPillar, dayPillar, hourPillar, civilDayPillar, civilHourPillar } = chart;
  const bySun = chart.clock === 'apparent_solar' ? text('bySolarTime') : undefined;
  // The `!==` compares objects and not names, so the chart must hold one and the same object for
  // equal pillars. Otherwise a note would name the very pillar it stands under.
  const byClock =
    civilHourPillar && civilHourPillar !== hourPillar
      ? text('byClockNote', { time: pillarName(text, civilHourPillar) })
      : undefined;
  // Year, month, day, hour: the couples and the test ids follow this order. The day is marked only
  // where solar time gives it another pillar than the clock does. The hour prefers the note naming
  // the clock's pillar, and falls back to the plain solar note even where both agree.
  const items: readonly Partial<NatalPillarItem>[] = [
    { label: 'yearTitle', pillar: chart.yearPillar },
    { label: 'monthTitle', pillar: monthPillar },
    {
      label: 'dayUnitLabel',
      pillar: dayPillar,
      mark: dayPillar === civilDayPillar ? undefined : bySun,
    },
    { label: 'pillarHourShort', pillar: hourPillar, mark: byClock ?? bySun },
  ];
  return items.filter((item): item is NatalPillarItem => item.pillar !== undefined);
}

/** Keeps short words together until a name has three lines at most, however narrow its place is. */
function inThreeLines(name: string): string {
  const lines = name.split(' ');
  while (lines.length > 3) {
    // Adds up each word and the one before it, then joins the shortest pair, the leftmost on a
    // tie. "Gold in the Sea" gives 6, 5 and 6, so "in" and "the" are joined and three lines
    // remain. The no-break space holds them together when the browser wraps, and each pass leaves
    // one line fewer, so the loop ends.
    const lengths = lines.slice(1).map((line, place) => lines[place]!.length + line.length);
    const shortest = lengths.indexOf(Math.min(...lengths));
    lines.splice(shortest, 2, lines.slice(shortest, shortest + 2).join('\u00a0'));
  }
  return lines.join(' ');
}

/** The pillars that are known. Where they don't fit beside their caption they stand below it. */
export function PillarCells({ chart }: { readonly chart: NatalChart }) {
  const text = useText();
  const type = useType();
  const items = pillarItems(text, chart);
  // Two by two, so that no pillar stands alone when they wrap.
  const couples = [items.slice(0, 2), items.slice(2)].filter((couple) => couple.length > 0);
  const marks = items.flatMap(({ mark }) => mark ?? []);
  // The longest by count of characters, or `undefined` where nothing is marked; then no cell keeps
  // room for a note. The sorting works on a copy.
  const longestMark = marks.toSorted((a, b) => b.length - a.length)[0];
  return (
    <div className={styles.pillarsRow} data-testid="natal-page-pillars-row">
      <span className={styles.pillarsCaption} style={type.plain(15, { em: 0.08 })}>
        {text('fourPillarsTitle')}
      </span>
      <div className={styles.pillars} data-testid="natal-page-pillars">
        {couples.map((couple, place) => (
          <div key={place} className={styles.couple} data-marked={longestMark && ''}>
            {couple.map((item, index) => (
              <PillarCell
                key={item.label}
                item={item}
                markBeside={longestMark}
                testId={`natal-page-pillar-${2 * place + index}`}
              />
            ))}
            {couple.length === 1 && chart.dayPillar && !chart.hourPillar && <HourInvite />}
          </div>
        ))}
      </div>
    </div>
  );
}

/** Stands in the place of an hour that isn't known. */
function HourInvite() {
  // Seen with exactly year, month and day: the day is then alone in the second couple. A bare year
  // is alone as well, but has no day pillar and gets no invitation.
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.hourInvite}
      style={type.plain(12, { height: 1.3 })}
      testId="natal-page-hour-placeholder"
      onTap={() => void openRoute('natalEdit', { editExisting: true })}
    >
      {text('natalAddHourForPillar')}
    </Pressable>
  );
}

interface PillarCellProps {
  readonly item: NatalPillarItem;
  /** Its room is kept where a pillar has no mark, so that all stems stand on one line. */
  readonly markBeside: string | undefined;
  /**
   * Numbered by place among the known pillars: the second cell of the second couple is 2 * 1 + 1 =
   * 3.
   */
  readonly testId: string;
}

function PillarCell({ item, markBeside, testId }: PillarCellProps) {
  const { label, pillar, mark } = item;
  const text = useText();
  const type = useType();
  const nayin = localizedNayinName(text, pillar.nayin);
  const stems = hiddenStems[pillar.branch];
  // Becomes the label of the whole cell, so a screen reader hears names in the user's language
  // instead of the bare characters. It holds the cell's own mark only; a note drawn just to keep
  // room is never spoken.
  const spoken = [
    text(label),
    pillarName(text, pillar),
    nayin,
    text('natalHiddenStems'),
    ...stems.map((stem) => stemName(text, stem)),
    mark,
  ];
  return (
    <Pressable
      className={styles.pillar}
      aria-label={spoken.filter(Boolean).join(' ')}
      testId={testId}
      onTap={() => void openAtlasPage({ pair: pillar.index })}
    >
      <span lang="zh-Hans" style={type.serif(15, { weight: 500 })}>
        {pillar.name}
      </span>
      <span style={type.plain(12, { height: 1.15 })}>{inThreeLines(nayin)}</span>
      <span className={styles.stems} lang="zh-Hans" style={type.plain(12)}>
        {stems.map((stem) => (
          <span key={stem}>{stem}</span>
        ))}
      </span>
      {markBeside && (
        <span
          className={styles.mark}
          style={type.plain(10.5)}
          data-missing={!mark || undefined}
          data-testid={mark && label === 'pillarHourShort' ? 'natal-page-solar-mark' : undefined}
        >
          <ChineseNames>{mark ?? markBeside}</ChineseNames>
        </span>
      )}
    </Pressable>
  );
}
