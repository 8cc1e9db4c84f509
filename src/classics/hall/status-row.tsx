/*
 * Draws the line between ring and text: a short remark on the volume in sight and a link to its
 * atlas page. The remark on terms follows the ring, while those on hexagrams and on the birth
 * depend on the day alone. A change of `identity` is what makes the text switch, so it has to
 * change with whatever should fade over.
 */
import { termTagline } from '#atlas/term/term-tagline.ts';
import type { DayContext } from '#days/day-context.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  localizedNayinName,
  localizedNineStarLabel,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import { openAtlasPage } from '#services/atlas.ts';
import { openRoute } from '#services/routes.ts';
import { hexagramCharacterOrReading } from '#signs/tables/hexagram-meanings.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './hall.module.css';
import type { HallSelection } from './hall-selection.ts';

interface StatusRowProps {
  readonly selection: HallSelection;
  readonly day: DayContext;
}

/** What there is to say of a volume today, and the way to the atlas. */
export function StatusRow({ selection, day }: StatusRowProps) {
  // Both data attributes below become undefined where they don't apply, because React would write
  // false out as the text "false", and a selector for the bare attribute would still match.
  const { volume, values, isTurning } = selection;
  const text = useText();
  const type = useType();
  // This is the value at rest, not the goal, so the tagline stays with the old term until the ring
  // has stopped.
  const term = values.terms;
  // Only the terms carry their value: from term 3 to term 4 the identity goes from "terms 3" to
  // "terms 4" and the text fades over. Turning either of the other rings leaves it alone, as their
  // remarks don't mention what is at the top.
  const identity = volume === 'terms' ? `terms ${term}` : volume;
  return (
    <div
      className={styles.status}
      data-turning={isTurning || undefined}
      data-testid="hall-status-row"
    >
      <SwitchingContent
        identity={identity}
        className={styles.statusText}
        style={type.plain(13, { height: 1.5, em: 0.06 })}
        slide={0}
        inMs={160}
        outMs={160}
      >
        {volume === 'hexagrams' && <HexagramsMet day={day} />}
        {volume === 'terms' && <p>{termTagline(text, term)}</p>}
        {volume === 'natal' && <OwnBirth day={day} />}
      </SwitchingContent>
      <Pressable
        className={styles.atlasLink}
        press={false}
        data-whole={volume !== 'natal' || day.chart !== undefined || undefined}
        style={type.plain(12, { em: 0.06 })}
        testId="hall-status-atlas"
        onTap={() => void openAtlasPage({ volume, showsDetails: true })}
      >
        {text('atlasTitle')} <ForwardChevron />
      </Pressable>
    </div>
  );
}

/**
 * Says how many hexagrams the tallies hold and, if the day has a sign, adds it as a button to its
 * own page.
 */
function HexagramsMet({ day }: Pick<StatusRowProps, 'day'>) {
  const text = useText();
  const count = day.tallies.hexagrams.size;
  const todays = day.latestSignOfDay?.reading.primary;
  // The empty remark needs both to be missing. With a sign today but a count of zero, the usual
  // line appears, so that the way to today's sign is not lost.
  if (count === 0 && !todays) return <p>{text('todayUncastSummary')}</p>;
  return (
    <p>
      {text('atlasHexagramsMet', { count })}
      {todays && (
        <>
          {text('atlasTodaySuffix')}
          <Pressable
            className={styles.todays}
            testId="hall-status-today-hex"
            onTap={() =>
              void openRoute('atlasHexagram', { number: todays.number }, { isPersonal: true })
            }
          >
            {hexagramCharacterOrReading(text, todays)}
          </Pressable>
        </>
      )}
    </p>
  );
}

/**
 * Without a chart there is nothing to say, and the row keeps its atlas link alone; `data-whole` is
 * then left off too. The header shows the invitation in that case.
 */
function OwnBirth({ day: { chart } }: Pick<StatusRowProps, 'day'>) {
  const text = useText();
  if (!chart) return null;
  return (
    <p>
      {text('natalYearAnimalLine', {
        yearName: localizedNineStarLabel(text, chart.nineStarName),
        animal: yearAnimalName(text, chart.zodiac),
        detail: localizedNayinName(text, chart.nayin),
      })}
    </p>
  );
}
