/*
 * Lists calendar facts about the moment under a header and ends with a link onward. The kind
 * decides everything that differs: the rows, the header's texts, and whether the link opens the
 * day or the solar term. Rows are first built in full from the home view's snapshot, then those
 * without a value are dropped before drawing.
 */
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedNayinName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { zoneLabelForLanguage } from '#l10n/words/zone-labels.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { Facts } from '#ui/text/facts.tsx';
import type { FactKind } from '../state/home-view.ts';
import { useWayToToday } from './day-card.tsx';
import { DetailHeader } from './detail-header.tsx';
import styles from './fact-page.module.css';
import { useHome, useHomeView } from './home-context.ts';
import { doubleHourPhaseLine, moonLine, termLastLine, termNextLine } from './moment-texts.ts';
import { factTexts } from './page-texts.ts';

/**
 * The value is undefined when the calendar has nothing to tell, and the row is then left out.
 */
type Fact = readonly [name: string, value: string | undefined];

/** What the calendar says of the moment, in rows. */
export function FactPage({ kind }: { readonly kind: FactKind }) {
  const { platform } = useServices();
  const home = useHome();
  const view = useHomeView();
  const { momentSnapshot: moment } = view;
  const text = useText();
  const type = useType();
  // Hooks can't be called conditionally, so this runs for both kinds and prepares the day's route
  // even where the link leads to the term.
  const openToday = useWayToToday();
  const { pillars, termStatus } = moment;
  // The offset is resolved for the snapshot's instant, because a zone's offset can differ through
  // the year, as with summer time.
  const zone = resolveZoneOffset(platform.zone.id, moment.instantMs, platform.zone);

  // Names double as React keys below, so within one kind they must differ. A missing lunar date
  // makes its value undefined through the &&, without calling lunarDateText.
  const facts: readonly Fact[] =
    kind === 'pillars'
      ? [
          [
            text('lunisolarCalendarLabel'),
            moment.lunarDate && lunarDateText(text, moment.lunarDate),
          ],
          [pillars.hourPair.branch, doubleHourPhaseLine(text, moment)],
          [text('dayPillarNayinLabel'), localizedNayinName(text, pillars.dayPair.nayin)],
          [text('startupStepTimeZone'), zoneLabelForLanguage(text, zone)],
        ]
      : [
          [text('previousSolarTermLabel'), termLastLine(text, termStatus)],
          [text('nextSolarTermLabel'), termNextLine(text, termStatus)],
          [text('momentMoonPhaseLabel'), moonLine(text, moment)],
        ];
  // Just undefined is filtered out: an empty text would keep its row, with nothing beside the
  // name.
  const known = facts.filter(([, value]) => value !== undefined);
  // Drives the link's test id, action and words together, so that they agree.
  const isPillars = kind === 'pillars';
  return (
    <div>
      <DetailHeader {...factTexts(text, kind, view)} />
      <dl className={styles.facts} style={type.plain(13.5, { height: 1.3 })}>
        {known.map(([name, value]) => (
          <div key={name} className={styles.row}>
            <dt className={styles.name}>
              <ChineseNames>{name}</ChineseNames>
            </dt>
            <dd className={styles.value}>{value && <Facts>{value}</Facts>}</dd>
          </div>
        ))}
      </dl>
      <Pressable
        className={styles.link}
        style={type.plain(13, { height: 1.6 })}
        testId={isPillars ? 'home-fact-day' : 'home-fact-term'}
        onTap={isPillars ? openToday : () => void home.openTermDetail()}
      >
        {isPillars
          ? text('thisDay')
          : text('seeItemLink', { itemName: solarTermNameOf(text, termStatus.current) })}{' '}
        <ForwardChevron />
      </Pressable>
    </div>
  );
}
