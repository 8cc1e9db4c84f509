/*
 * Puts together the user's own page from a single activity object. MeTab joins the shelf snapshot
 * with the entries of what was asked, then hands the result to one of two memoised layouts,
 * depending on whether the view is wide and in landscape. The narrow one stacks everything in one
 * scroller and ends with the footer. The wide one splits the page and keeps a filter in its state,
 * which the counters on one side and the flow of activity on the other both read and set.
 */
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import type { TermChallengeProgress } from '#days/term-challenge-progress.ts';
import { prepareDates } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { afterStart } from '#platform/spare-time.ts';
import { useTabScroller } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import { type MeActivity, useMeAskEntries } from './activity/asks.ts';
import { MeActionsRow, MeStatsRow } from './activity/counters.tsx';
import { MeFlowPane } from './activity/flow-pane.tsx';
import { buildMeTimeline, type MeTimelineKind } from './activity/timeline.ts';
import { MeTimeline } from './activity/timeline-view.tsx';
import { KeptChallengePanel, KeptChallengeRow } from './challenge/kept-challenge.tsx';
import { MeIdentityCard } from './identity/identity-card.tsx';
import { LettersButton } from './letters-button.tsx';
import { MeFooter } from './me-footer.tsx';
import styles from './me-tab.module.css';
import { SettingsButton } from './settings-button.tsx';
import { useShelfSnapshot } from './use-shelf-snapshot.ts';
import { MeWatchEntry } from './watch/watch-entry.tsx';

/** What is the user's own: their seal and birth, and what they did with their signs. */
export function MeTab() {
  const snapshot = useShelfSnapshot();
  const askEntries = useMeAskEntries(snapshot.signs);
  // Keeps the same object until the snapshot or the entries change. A new one at every render
  // would make memo useless for both layouts, and the timeline would be built again each time.
  const activity = useMemo(() => ({ ...snapshot, askEntries }), [snapshot, askEntries]);
  const isWide = useIsWideLandscapeView();
  const text = useText();
  // The arrow hands on what afterStart returns, so that React can use it as the effect's cleanup.
  // A change of text runs the preparation again.
  useEffect(() => afterStart(() => prepareDates(text)), [text]);
  return (
    <TimedReveal>
      {isWide ? <WideMe activity={activity} /> : <NarrowMe activity={activity} />}
    </TimedReveal>
  );
}

interface MeProps {
  readonly activity: MeActivity;
}

const NarrowMe = memo(function NarrowMe({ activity }: MeProps) {
  const { platform } = useServices();
  // Needs no useMemo, as memo already holds back renders with an unchanged activity. An empty
  // result leaves out the timeline along with its spacing.
  const months = buildMeTimeline(activity, platform.zone);
  return (
    <div ref={useTabScroller()} className={styles.scroller}>
      <FadeSlideIn>
        <MeHeader />
      </FadeSlideIn>
      <FadeSlideIn index={1}>
        <MeIdentityCard />
      </FadeSlideIn>
      <MeWatchEntry />
      {activity.challengeProgress && (
        <FadeSlideIn index={3} className={styles.part}>
          <KeptChallengePanel progress={activity.challengeProgress} />
        </FadeSlideIn>
      )}
      <FadeSlideIn index={3} className={styles.part}>
        <MeStatsRow activity={activity} />
        <MeActionsRow activity={activity} />
      </FadeSlideIn>
      {months.length > 0 && (
        <FadeSlideIn index={4} className={styles.part}>
          <MeTimeline months={months} showHeading />
        </FadeSlideIn>
      )}
      <MeFooter signs={activity.signs} />
    </div>
  );
});

/** All activity stands beside the rest, and the counters choose what is shown of it. */
const WideMe = memo(function WideMe({ activity }: MeProps) {
  // Undefined until a kind has been chosen.
  const [filter, setFilter] = useState<MeTimelineKind>();
  const flow = useRef<HTMLElement | null>(null);
  const addScroller = useTabScroller();
  // Given to the counters and to the flow pane alike, so both change the same state. The new
  // choice brings another list, for which the old scroll offset means nothing; it jumps there
  // without gliding through entries about to go.
  const choose = (kind: MeTimelineKind | undefined) => {
    setFilter(kind);
    flow.current?.scrollTo({ top: 0, behavior: 'instant' });
  };
  return (
    <AdaptiveSplit
      kind="list"
      first={
        <div className={styles.scroller}>
          <MeHeader />
          <MeIdentityCard />
          <MeWatchEntry />
          <div className={styles.part}>
            <MeStatsRow activity={activity} filter={{ chosen: filter, choose }} />
          </div>
          {activity.challengeProgress && (
            <div className={styles.part}>
              <ChallengeBeside progress={activity.challengeProgress} />
            </div>
          )}
        </div>
      }
      second={
        <div
          ref={(element) => {
            // Two holders need the same element: choose scrolls it, and the tab is told of its
            // scroller. This function is new at every render, so React calls it with null and then
            // with the element again; both holders must bear that.
            flow.current = element;
            addScroller(element);
          }}
          className={styles.scroller}
          data-testid="me-wide-flow"
        >
          <MeFlowPane activity={activity} filter={filter} onFilter={choose} />
        </div>
      }
    />
  );
});

/** All its days stand only in a column that holds them with the rest. */
function ChallengeBeside({ progress }: { readonly progress: TermChallengeProgress }) {
  const { width, height } = useWindowData().size;
  // Both limits must be met: 360 by 800 gets the panel, 360 by 700 the row. They are different
  // components, so crossing a limit unmounts one and mounts the other.
  const Kept = width >= 340 && height >= 740 ? KeptChallengePanel : KeptChallengeRow;
  return <Kept progress={progress} />;
}

function MeHeader() {
  const text = useText();
  const type = useType();
  return (
    <header className={styles.header}>
      <h1 className={styles.title} style={type.display(22, { weight: 700, height: 1.2, em: 0.2 })}>
        {text('meTab')}
      </h1>
      <div className={styles.headerButtons}>
        <LettersButton />
        <SettingsButton />
      </div>
    </header>
  );
}
