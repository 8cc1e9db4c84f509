/*
 * Raises, draws and follows up a one-line prompt about a newer app version. One function decides
 * whether the prompt may appear and sets the shared `isNudging` flag; the component watches that
 * flag together with the update's stage and draws the line while either calls for it. Taps on the
 * line lead into the update object, whose stage then changes the wording and the buttons. Waving
 * the line away lowers the flag but leaves the update itself alone.
 */
import { useEffect } from 'react';
import { logUsage } from '#base/usage-log.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { isStoreInstallChannel } from '#platform/app-store.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { useValue } from '#ui/use-value.ts';
import type { AppUpdateStage } from './app-update.ts';
import type { Touchpoints } from './touchpoints.ts';
import styles from './update-nudge.module.css';

/**
 * The limit itself passes: someone behind for exactly 259,200,000 ms is no longer held back, one
 * millisecond less still is.
 */
const restMs = 3 * msPerDay;

/** After a sign was closed: whoever has been behind for days may hear of a version worth having. */
export function maybeShowUpdateNudge(
  { manifest, channel, service, isNudging }: Touchpoints,
  nowMs: number,
): void {
  const { updateAvailable, emphasis, behindSinceMs } = manifest.platformStatus.value;
  // The check for `undefined` must come before the subtraction below: a missing time would give
  // NaN, which is never less than the limit and so would pass.
  if (!updateAvailable || emphasis !== 'featured' || behindSinceMs === undefined) return;
  if (nowMs - behindSinceMs < restMs || !isStoreInstallChannel(channel)) return;
  // Claimed last, so that the slot isn't taken for a nudge that the conditions above rule out.
  // When the claim is refused, nothing is recorded and the flag stays as it was.
  if (!service.tryClaimSlot('updateNudge', 'fullSignClosed')) return;
  // This counts the raising of the flag; the view is logged apart from it, when the line is really
  // mounted.
  service.recordOutcome('updateNudge', 'shown');
  isNudging.value = true;
}

/** Gets the offered version, and says so if it doesn't come. */
export async function startUpdate({ update, manifest }: Touchpoints): Promise<void> {
  // With the download already here, only the finishing step is left, and the toast below has no
  // part in it.
  if (update.stage.value === 'downloaded') return update.complete();
  // The status is read at the moment of the call, not when the line was drawn. Only a falsy result
  // brings the toast; a rejection goes on to the caller.
  if (!(await update.start(manifest.platformStatus.value)))
    showToast((text) => text('updateStartFailed'));
}

/** A line about a newer version, until it is waved away; and how far its download is. */
export function UpdateNudge({ touchpoints }: { readonly touchpoints: Touchpoints }) {
  const { manifest, update, channel, isNudging } = touchpoints;
  const { updateAvailable, headline } = useValue(manifest.platformStatus);
  const stage = useValue(update.stage);
  const isRaised = useValue(isNudging);
  const isOffered = updateAvailable && isStoreInstallChannel(channel);
  // A stage other than idle shows the line even if the flag was never raised, so a download begun
  // elsewhere is visible here too: `isNudging` false with 'downloading' still draws it. The hooks
  // stand above this return because React needs them called in the same order at each drawing.
  if (!isOffered || (!isRaised && stage === 'idle')) return null;
  return <NudgeLine touchpoints={touchpoints} stage={stage} headline={headline} />;
}

function lineText(text: Text, stage: AppUpdateStage, headline: string | undefined): string {
  if (stage === 'downloading') return text('updateDownloading');
  if (stage === 'downloaded') return text('updateDownloaded');
  // An empty headline counts as none, so the text never has a gap where the version should be.
  return headline ? text('updateReadyVersion', { version: headline }) : text('updateNewVersion');
}

interface NudgeLineProps {
  readonly touchpoints: Touchpoints;
  readonly stage: AppUpdateStage;
  readonly headline: string | undefined;
}

function NudgeLine({ touchpoints, stage, headline }: NudgeLineProps) {
  const { service, update, isNudging } = touchpoints;
  const text = useText();
  const type = useType();
  // The empty list ties the log to mounting: going from idle to downloading to downloaded within
  // one appearance adds no further view.
  useEffect(() => logUsage('update_prompt', { kind: 'nudge', action: 'view' }), []);

  // The flag stays raised, so if the stage falls back to idle the line offers the update again.
  const begin = () => {
    logUsage('update_prompt', { kind: 'nudge', action: 'update' });
    service.recordOutcome('updateNudge', 'tapped');
    void startUpdate(touchpoints);
  };
  // Logged like the first tap, but no outcome is recorded for the slot here.
  const restart = () => {
    logUsage('update_prompt', { kind: 'nudge', action: 'update' });
    void update.complete();
  };
  // The button for this exists only while idle, so lowering the flag is enough to make the line
  // vanish. A download started later brings it back.
  const dismiss = () => {
    logUsage('update_prompt', { kind: 'nudge', action: 'dismiss' });
    service.recordOutcome('updateNudge', 'dismissed');
    isNudging.value = false;
  };
  return (
    <section className={styles.nudge} data-testid="home-update-nudge-row">
      <div className={styles.row}>
        <span className={styles.badge} aria-hidden="true">
          {text('newBadgeLabel')}
        </span>
        <p className={styles.line} style={type.plain(13, { height: 1.35, em: 0.04 })} role="status">
          {lineText(text, stage, headline)}
        </p>
        {stage === 'downloaded' && (
          <Pressable
            className={styles.action}
            press={{ scale: 0.96, opacity: 0.82 }}
            style={type.plain(13, { weight: 500 })}
            testId="home-update-nudge-restart"
            onTap={restart}
          >
            {text('updateRestartAction')}
          </Pressable>
        )}
        {stage === 'idle' && (
          <>
            <Pressable
              className={styles.action}
              press={{ scale: 0.96, opacity: 0.82 }}
              style={type.plain(13, { weight: 500 })}
              testId="home-update-nudge-action"
              onTap={begin}
            >
              {text('updateAction')}
            </Pressable>
            <Pressable
              className={styles.dismiss}
              aria-label={text('closeAction')}
              testId="home-update-nudge-dismiss"
              onTap={dismiss}
            >
              ×
            </Pressable>
          </>
        )}
      </div>
      {stage === 'downloading' && <div className={styles.progress} aria-hidden="true" />}
    </section>
  );
}
