/*
 * Renders the counters of the user's activity and, for those who have not begun, buttons for the
 * first steps. Both rows take their numbers from the countIn functions in activityKinds, so they
 * agree on what counts as done. The counters serve two places: with a filter they choose what is
 * shown, without one they lead elsewhere.
 */
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { openSignFromMe } from '../open-sign.ts';
import styles from './activity.module.css';
import type { MeActivity } from './asks.ts';
import { activityKinds, useActivityKindNames } from './kinds.ts';
import type { MeTimelineKind } from './timeline.ts';

interface MeStatsRowProps {
  readonly activity: MeActivity;
  /** Beside the whole activity the counters choose what is shown of it. */
  readonly filter?: {
    /**
     * Undefined means that no kind is chosen, so no counter is marked as pressed. Without a filter
     * the buttons carry no pressed state at all.
     */
    readonly chosen: MeTimelineKind | undefined;
    readonly choose: (kind: MeTimelineKind) => void;
  };
}

/** How much the user gathered of each kind; leads to it, or to where the first one is made. */
export function MeStatsRow({ activity, filter }: MeStatsRowProps) {
  const { shell } = useServices();
  const text = useText();
  const type = useType();
  const kinds = useActivityKindNames();
  const tapFor = (kind: MeTimelineKind, count: number) => {
    const { page, request } = activityKinds[kind];
    // The first sign is taken as the newest, so the order of activity.signs matters. With no signs
    // this is undefined.
    const [newest] = activity.signs;
    // The filter comes first, so beside the whole activity even a counter at 0 chooses its kind
    // and does not navigate.
    if (filter) return () => filter.choose(kind);
    if (count > 0) return () => void openRoute(page, {});
    // With 0 notes but some sign, the tap opens that sign with opensNote, as the kind's request
    // says; without any sign it goes to the home tab, where one is cast.
    return newest ? () => openSignFromMe(newest, request) : () => shell.goToTab('home');
  };
  return (
    <div className={styles.stats} data-testid="me-stats">
      <FittedFrame>
        {kinds.map((kind, place) => {
          const { label, countIn } = activityKinds[kind];
          // Counts things, not days: two days with 2 and 3 seals make 5.
          const count = countIn(activity);
          return (
            <Pressable
              key={kind}
              className={styles.stat}
              press={{ scale: 1, opacity: 1 }}
              aria-label={joinSpokenParts(text, [text(label), String(count)])}
              aria-pressed={filter ? filter.chosen === kind : undefined}
              testId={`me-stat-${place}`}
              onTap={tapFor(kind, count)}
            >
              <span
                className={styles.count}
                data-zero={count === 0 || undefined}
                style={type.plain(26, { weight: 500, height: 1.1 })}
              >
                {count}
              </span>
              <span className={styles.countLabel} style={type.plain(12, { height: 1.3, em: 0.05 })}>
                <FittedText>{text(label)}</FittedText>
              </span>
            </Pressable>
          );
        })}
      </FittedFrame>
    </div>
  );
}

/** Who has only asked is still shown what else there is. */
const firstSteps = ['seal', 'photo', 'note'] as const;

/** What to begin with, for whoever has done nothing yet. */
export function MeActionsRow({ activity }: { readonly activity: MeActivity }) {
  const { shell } = useServices();
  const text = useText();
  const type = useType();
  const [newest] = activity.signs;
  // Questions are left out on purpose: 5 questions with no seal, photo or note still show the row,
  // while a single note hides it.
  const hasBegun = firstSteps.some((kind) => activityKinds[kind].countIn(activity) > 0);
  if (hasBegun) return null;
  // Notes and photos need a sign to belong to, so without one the only step is to cast. The const
  // assertions keep the labels as literal message keys, which text accepts.
  const actions = newest
    ? ([
        ['me-add-note', 'meAddNote', () => openSignFromMe(newest, { opensNote: true })],
        ['me-add-photo', 'meAddPhotos', () => openSignFromMe(newest, { addsPhoto: true })],
      ] as const)
    : ([['me-go-dial', 'castACard', () => shell.goToTab('home')]] as const);
  return (
    <div className={styles.actions} data-testid="me-stats-actions">
      <FittedFrame>
        {actions.map(([testId, label, onTap]) => (
          <Pressable
            key={testId}
            className={styles.action}
            style={type.plain(14, { weight: 600, height: 1.3, em: 0.1 })}
            testId={testId}
            onTap={onTap}
          >
            <FittedText>{text(label)}</FittedText>
          </Pressable>
        ))}
      </FittedFrame>
    </div>
  );
}
