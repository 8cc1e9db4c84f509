/*
 * Turns one day's timeline into glossary rows, in two groups that the page places apart. Both
 * components start from the same observances, keep those of one region and split them by
 * luckyDays, so that an observance of the region lands in exactly one group. AlmanacRows sets the
 * lucky ones ahead of four fixed rows drawn from the day's officers, while DayNotes lists the
 * remaining ones and renders nothing if there are none.
 */
import type { DayTimeline } from '#calendar/day-timeline.ts';
import type { Observance } from '#calendar/observances.ts';
import type { Text } from '#l10n/text.ts';
import { useAppLanguage, useText } from '#l10n/use-text.tsx';
import { clashName } from '#l10n/words/calendar-names.ts';
import { deviceRegionCode } from '#place/location/zone-city.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { clashEntryId, godEntryId, lodgeEntryId, officerEntryId } from '../glossary/glossary.ts';
import styles from './almanac-rows.module.css';
import type { DaySectionProps } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { GlossaryRow } from './glossary-row.tsx';
import { observanceRegionFor } from './observance-region.ts';
import { DaySection } from './section.tsx';

/**
 * The region is worked out from the app's language together with the region code found in the
 * device's language tags. Observances of other regions drop out here, before either group is
 * formed.
 */
function useObservances({ observances }: DayTimeline): readonly Observance[] {
  const { locale } = useServices().platform;
  const region = observanceRegionFor(useAppLanguage(), deviceRegionCode(locale.languageTags()));
  return observances.filter((observance) => observance.region === region);
}

/**
 * The text takes the id with underscores, so 'ichiryu-manbai' asks for the name of
 * 'ichiryu_manbai'. An id with several hyphens needs each of them replaced, hence replaceAll.
 */
const observanceName = (text: Text, { id }: Observance): string =>
  text('observanceName', { observance: id.replaceAll('-', '_') });

/** Where the knowledge base tells of such days. */
const anchorOf = ({ region }: Observance): string =>
  region === 'JP' ? 'term.zassetsu' : 'term.terms24';

/** Days on which Japanese almanacs advise to begin something. */
const luckyDays = new Set(['tensha', 'ichiryu-manbai']);

/** Who is on duty on the day, and what that is good for. */
export function AlmanacRows({ timeline }: DaySectionProps) {
  const text = useText();
  const { plain } = useType();
  // DayNotes tests the same set the other way round. An id added to luckyDays therefore moves its
  // observance from the notes to the head of this list, with no change to either component.
  const lucky = useObservances(timeline).filter(({ id }) => luckyDays.has(id));
  // One flag, isHuangdao, picks the label of the huangdao row and also its lucky mark, so the two
  // can't disagree.
  const { jianchu, huangdao, isHuangdao, chong, chongZhi, xiu } = timeline.officers;
  return (
    <DaySection
      title={text('dayAlmanacNotesTitle')}
      trailing={
        <Pressable
          className={styles.sources}
          style={plain(11.5)}
          testId="day-almanac-sources"
          onTap={() => void openKnowledgeBasePage({ anchor: 'term.jianchu' })}
        >
          {text('daySourcesLabel')}
        </Pressable>
      }
    >
      <ul className={styles.rows}>
        {lucky.map((day) => (
          <GlossaryRow
            key={day.id}
            id={day.id}
            name={observanceName(text, day)}
            anchor={anchorOf(day)}
            isLucky
          />
        ))}
        <GlossaryRow
          id={officerEntryId(jianchu)}
          kind={text('dayJianchuLabel')}
          name={jianchu}
          anchor="term.jianchu"
        />
        <GlossaryRow
          id={godEntryId(huangdao)}
          kind={text(isHuangdao ? 'dayYellowPathLabel' : 'dayBlackPathLabel')}
          name={huangdao}
          anchor="term.huangdao"
          isLucky={isHuangdao}
        />
        <GlossaryRow
          id={clashEntryId(chongZhi)}
          kind={text('dayClashLabel')}
          name={clashName(text, { branch: chongZhi, animal: chong })}
          anchor="term.ganzhi"
        />
        <GlossaryRow
          id={lodgeEntryId(xiu)}
          kind={text('dayLunarLodgeLabel')}
          name={xiu}
          anchor="term.xiu28"
        />
      </ul>
    </DaySection>
  );
}

/** The festivals of the day. */
export function DayNotes({ timeline }: DaySectionProps) {
  const text = useText();
  const notes = useObservances(timeline).filter(({ id }) => !luckyDays.has(id));
  // The return stands after both hooks, so that they run in the same order on each render. Without
  // it the title would stand over an empty list.
  if (notes.length === 0) return null;
  return (
    <div className={styles.notes}>
      <DayLine size={11} tone="faint">
        {text('dayObservancesTitle')}
      </DayLine>
      <ul className={styles.rows}>
        {notes.map((day) => (
          <GlossaryRow
            key={day.id}
            id={day.id}
            name={observanceName(text, day)}
            anchor={anchorOf(day)}
          />
        ))}
      </ul>
    </div>
  );
}
