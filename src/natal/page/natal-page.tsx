/*
 * Shows the user's birth as the calendar reads it, and closes itself when that birth is cleared.
 * NatalPage takes the entry and its chart from useShownBirth and passes both down, or falls back
 * to the empty view. ChartPage builds a hero and a block of facts once and places them in one
 * column or side by side. The parts below it work from the same entry and chart, so they can't
 * disagree about the birth.
 */
import { useEffect, useRef } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { nineStarEntry } from '#l10n/words/natal-terms.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { hexagramChangeTitle } from '#signs/tables/cast-title.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import type { NatalChart, NatalHexagram } from '#store/birth/natal-chart.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';
import { BackButton, IconButton } from '#ui/controls/icon-button.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { useListenable } from '#ui/use-value.ts';
import { birthMomentSummary } from '../birth-summary.ts';
import { useCities } from '../use-cities.ts';
import { yearBoundaryNote } from '../year-notes.ts';
import { CityNudge } from './city-nudge.tsx';
import { EmptyView } from './empty-view.tsx';
import { NatalHero } from './natal-hero.tsx';
import styles from './natal-page.module.css';
import { PillarCells } from './pillar-cells.tsx';
import { useMoreMenu } from './use-more-menu.ts';

/**
 * Readers of Han get the title with the change of the whole hexagram in their content language.
 * Others get the short title of the primary hexagram alone.
 */
function natalHexagramName(text: Text, hexagram: NatalHexagram): string {
  const language = languageOfText(text);
  if (!readsHan(language)) return hexagramShortTitle(text, hexagram.primary);
  return hexagramChangeTitle(contentLanguageOf(language), hexagram);
}

interface Birth {
  readonly entry: NatalEntry;
  /** Nothing where the calendar can make nothing of it. */
  readonly chart: NatalChart | undefined;
}

/** The user's birth. When it goes, its page goes too, and shows it until it is out of sight. */
function useShownBirth(): Birth | undefined {
  const { natal } = useServices();
  const layer = useLayer();
  // Draws again when the store changes; without it neither an edit nor a clearing would reach the
  // page.
  useListenable(natal);
  const entry = natal.shownEntry;
  const shown = useRef<Birth>(undefined);
  // Written only while there is an entry, so after a clearing the ref still holds the last birth
  // for the page to show as it leaves.
  if (entry) shown.current = { entry, chart: natal.chartOf(entry) };
  // Tells a birth that went away from one that never was. With nothing entered since the page
  // opened, the ref is empty, this is false, and the empty view stays open.
  const isGone = shown.current !== undefined && !entry;
  useEffect(() => {
    // Closes the layer this page lives in and not whatever is on top, so an edit page above it
    // stays.
    if (isGone) layer?.close();
  }, [isGone, layer]);
  return shown.current;
}

/** What the calendar makes of the user's birth. */
export function NatalPage() {
  const birth = useShownBirth();
  // An entry without a chart ends here too, as every part of ChartPage needs one.
  return birth?.chart ? <ChartPage entry={birth.entry} chart={birth.chart} /> : <EmptyView />;
}

interface ChartProps {
  readonly entry: NatalEntry;
  readonly chart: NatalChart;
}

function ChartPage({ entry, chart }: ChartProps) {
  const text = useText();
  const isWide = useIsWideLandscapeView();
  const showMore = useMoreMenu();
  // Shared by both layouts, so the title and the menu are the same in each.
  const page = {
    title: text('natalTitle'),
    actions: (
      <IconButton
        icon="more"
        size={22}
        label={text('natalMore')}
        testId="natal-page-more"
        onTap={showMore}
      />
    ),
  };
  const hero = (
    <>
      <NatalHero chart={chart} badgeSize={isWide ? 84 : 72} />
      <AboutText chart={chart} />
    </>
  );
  const facts = (
    <>
      <BirthFacts entry={entry} chart={chart} />
      <SettingsSection>
        <SettingsNavRow
          title={text('editBirthDetails')}
          chevron
          testId="natal-page-edit"
          onTap={() => void openRoute('natalEdit', { editExisting: true })}
        />
      </SettingsSection>
      <SettingsSection>
        <SettingsNavRow
          title={text('natalAboutNineStarPillarsNayin')}
          chevron
          testId="natal-page-learn"
          onTap={() => void openKnowledgeBasePage({ anchor: 'g.natal' })}
        />
      </SettingsSection>
    </>
  );
  // In one column the settings page holds everything, hero first.
  if (!isWide)
    return (
      <SettingsPage {...page}>
        {hero}
        {facts}
      </SettingsPage>
    );
  // In a wide landscape view the hero moves to a side of its own with a back button, and only the
  // facts stay in the settings page.
  return (
    <AdaptiveSplit
      kind="object"
      first={
        <div className={styles.side}>
          <BackButton />
          <div className={styles.sideColumn}>{hero}</div>
        </div>
      }
      second={<SettingsPage {...page}>{facts}</SettingsPage>}
    />
  );
}

/** What stands behind the star and the branch of the year. */
function AboutText({ chart }: Pick<ChartProps, 'chart'>) {
  const text = useText();
  const type = useType();
  // The text set may not be there yet, or may have no entry for this branch. Then the second
  // paragraph is left out and the first stands alone.
  const branch = useTextSet('natal')?.[chart.yearPillar.branch];
  return (
    <div className={styles.about} style={type.plain(14, { height: 1.8 })}>
      <p>{text(nineStarEntry(chart.nineStar).explanation)}</p>
      {branch && <p>{branch.line}</p>}
    </div>
  );
}

function BirthFacts({ entry, chart }: ChartProps) {
  const text = useText();
  const type = useType();
  // The flag is false for a birth without a birthplace, since its summary has no city to name.
  const cities = useCities(entry.birthplace !== undefined);
  const note = yearBoundaryNote(text, chart, { withYearOnly: true });
  // Not every chart has a hexagram; its row is left out where there is none. A tap opens the
  // primary hexagram, even where the title also tells of a change.
  const { hexagram } = chart;
  return (
    <SettingsSection footer={note && <ChineseNames>{note}</ChineseNames>}>
      <PillarCells chart={chart} />
      {hexagram && (
        <SettingsNavRow
          title={text('natalHexagramLabel')}
          chevron
          testId="natal-page-hexagram"
          onTap={() => void openRoute('atlasHexagram', { number: hexagram.primary.number })}
          value={
            <>
              <ChineseNames>{natalHexagramName(text, hexagram)}</ChineseNames>
              <span className={styles.valueNote} style={type.plain(12)}>
                {text('natalHexagramNote')}
              </span>
            </>
          }
        />
      )}
      <SettingsNavRow
        title={text('natalBirth')}
        value={birthMomentSummary(text, entry, cities)}
        testId="natal-page-birth"
      />
      <CityNudge entry={entry} />
    </SettingsSection>
  );
}
