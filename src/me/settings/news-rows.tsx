/*
 * Rows of the settings list that lead out of the settings: to an update, to the store's review
 * page and to the feedback form. They take what they need from their props or the services and
 * keep no state. The update row follows the notifiers of `touchpoints` and draws nothing while
 * there is no update.
 */
import { useText } from '#l10n/use-text.tsx';
import { openExternalUrl } from '#platform/external-url.ts';
import { showFeedbackSheet } from '#services/feedback-sheet.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { startUpdate } from '#services/touchpoints/update-nudge.tsx';
import { useHasUpdate } from '#services/touchpoints/use-has-update.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsNavRow } from '#ui/controls/settings/settings-rows.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { useValue } from '#ui/use-value.ts';

/** Offers a newer version, gets it, and then starts it. */
export function NewVersionRow({ touchpoints }: { readonly touchpoints: Touchpoints }) {
  const text = useText();
  const stage = useValue(touchpoints.update.stage);
  // The status may name no version; the empty default still gives the text a string to put in.
  const { targetVersion = '' } = useValue(touchpoints.manifest.platformStatus);
  // This hook and those above it must run on each render, so nothing may return before this line.
  if (!useHasUpdate()) return null;
  // The stage picks the words at the row's end. A new stage needs an entry here, or the row would
  // show no value.
  const value = {
    idle: text('updateToVersion', { version: targetVersion }),
    downloading: text('updateDownloading'),
    downloaded: text('updateRestartAction'),
  }[stage];
  // While nothing is being fetched, `undefined` leaves `aria-busy` out altogether.
  return (
    <SettingsNavRow
      title={text('updateNewVersion')}
      value={value}
      aria-busy={stage === 'downloading' || undefined}
      testId="profile-new-version"
      onTap={() => void startUpdate(touchpoints)}
    />
  );
}

/** Leads to where people say what they think of the app. */
export function WriteReviewRow({ page }: { readonly page: string }) {
  const { touchpointStats } = useServices();
  const text = useText();
  const open = () => {
    // Counted before the page is opened, so a tap counts even if the store can't be reached.
    touchpointStats.countOutcome('writeReview', 'tapped');
    if (!openExternalUrl(page)) showToast((words) => words('reviewStoreOpenFailed'));
  };
  return (
    <SettingsNavRow
      title={text('reviewWriteAction')}
      value={text('reviewStoreName')}
      testId="settings-write-review"
      onTap={open}
    />
  );
}

export function FeedbackRow() {
  const text = useText();
  return (
    <SettingsNavRow
      title={text('feedbackTitle')}
      testId="settings-feedback"
      onTap={() => void showFeedbackSheet()}
    />
  );
}
