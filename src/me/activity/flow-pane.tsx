/*
 * Shows the full activity page: a row of filter choices, the timeline they select, and a footer.
 * The chosen kind is owned by the parent; a choice goes up through onFilter and comes back as
 * filter, from which the timeline is built anew. If that yields no months, a panel for the chosen
 * kind takes its place.
 */
import { useMemo } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { SettingsNavRow, SettingsRowCard } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { MeFooter } from '../me-footer.tsx';
import styles from './activity.module.css';
import { ActivityEmptyPanel } from './activity-empty-panel.tsx';
import type { MeActivity } from './asks.ts';
import { activityKinds, useActivityKindNames } from './kinds.ts';
import { buildMeTimeline, type MeTimelineKind } from './timeline.ts';
import { MeTimeline } from './timeline-view.tsx';

interface MeFlowPaneProps {
  readonly activity: MeActivity;
  /**
   * Undefined stands for all kinds, both here and in onFilter.
   */
  readonly filter: MeTimelineKind | undefined;
  readonly onFilter: (kind: MeTimelineKind | undefined) => void;
}

/** The whole activity, or one kind of it. */
export function MeFlowPane({ activity, filter, onFilter }: MeFlowPaneProps) {
  const { platform } = useServices();
  const text = useText();
  const type = useType();
  // Built again only when the activity, the platform or the filter changes, not on every render.
  // The infinite limit asks for the whole activity; drawing it bit by bit is left to MeTimeline.
  const months = useMemo(
    () => buildMeTimeline(activity, platform.zone, { filter, limit: Infinity }),
    [activity, platform, filter],
  );
  // The first choice carries undefined, so choosing it clears the filter. The kinds follow in
  // counter order, which makes me-filter-0 the whole activity and me-filter-1 the seals. The hook
  // inside the spread must stay unconditional.
  const choices = [
    { kind: undefined, label: 'allChoiceLabel' },
    ...useActivityKindNames().map((kind) => ({ kind, label: activityKinds[kind].label })),
  ] as const;
  return (
    <ScreenFrame screen={filter ? activityKinds[filter].page : 'me'}>
      <h2
        className={styles.flowTitle}
        style={type.display(22, { weight: 700, height: 1.2, em: 0.2 })}
      >
        {text('recentHeading')}
      </h2>
      <ChoiceRow
        label={text('recentHeading')}
        choices={choices.map(({ kind, label }, place) => ({
          value: kind,
          label: text(label),
          testId: `me-filter-${place}`,
        }))}
        chosen={filter}
        onChoose={onFilter}
        className={styles.chips}
        choiceClass={styles.chip}
        choiceStyle={type.plain(12, { height: 1.3 })}
      />
      {filter === 'seal' && (
        <div className={styles.calendarLink}>
          <SettingsRowCard>
            <SettingsNavRow
              title={text('sealRecordTitle')}
              chevron
              testId="me-seal-calendar"
              onTap={() => void openRoute('sealCalendar', {})}
            />
          </SettingsRowCard>
        </div>
      )}
      {months.length > 0 ? (
        <MeTimeline months={months} fullPage filter={filter} />
      ) : (
        <NothingYet kind={filter} />
      )}
      <MeFooter signs={activity.signs} />
    </ScreenFrame>
  );
}

function NothingYet({ kind }: { readonly kind: MeTimelineKind | undefined }) {
  const { shell } = useServices();
  const text = useText();
  // Seals and the unfiltered page have no empty text, so they get the seal icon, no message and a
  // way to the home tab. Photos, notes and questions have one and lead to the shelf instead.
  const { empty, icon = 'seal' } = (kind && activityKinds[kind]) ?? {};
  return (
    <ActivityEmptyPanel
      icon={icon}
      message={empty && text(empty)}
      action={text(empty ? 'daybookTitle' : 'castACard')}
      onTap={() => shell.goToTab(empty ? 'shelf' : 'home')}
    />
  );
}
