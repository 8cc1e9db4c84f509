/*
 * Puts together the service that sends feedback, and runs its exchange with the backend. What can
 * change while the app runs, such as language, account, token and recent errors, is handed over as
 * functions that read it when needed. Replies go through `deliver` into the inbox as letters. The
 * outbox runs one exchange after start-up, and after that one whenever the network or the app's
 * state changes and both are ready.
 */
import type { AccountService } from '#backend/account/session/account-service.ts';
import { buildDiagnostics } from '#backend/feedback/diagnostics.ts';
import { FeedbackService } from '#backend/feedback/feedback-service.ts';
import { installInfo } from '#backend/telemetry/install-info.ts';
import type { TelemetryLogger } from '#backend/telemetry/telemetry-logger.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadText } from '#l10n/load-text.ts';
import { browserName, readDeviceSystem } from '#platform/device-system.ts';
import type { Platform } from '#platform/platform.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import { replyLetter } from '#store/inbox/reply-letter.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { apiAddress } from './create-account.ts';
import { accessTokenOf, requestedLanguage, whenQuiet } from './create-telemetry.ts';

interface FeedbackParts {
  readonly platform: Platform;
  readonly settings: AppSettings;
  readonly account: AccountService;
  readonly telemetry: TelemetryLogger;
  readonly inbox: InboxStore;
}

/** Takes what people write to the makers; the answers arrive as letters. */
export function createFeedback(parts: FeedbackParts): FeedbackService {
  const { platform, settings, account, telemetry, inbox } = parts;
  const { app, store, http, files, clock, locale } = platform;
  return new FeedbackService({
    address: apiAddress(),
    http,
    preferences: settings.erasable,
    files,
    clock,
    installId: settings.deviceId,
    languageTag: () => requestedLanguage(platform),
    // Gathered at the time of the call, so the errors in it are those the logger holds then.
    diagnostics: () =>
      buildDiagnostics({
        app,
        system: () => readDeviceSystem(),
        channel: store.channel,
        install: installInfo(app, browserName()),
        recentErrors: () => telemetry.recentErrors.read(),
      }),
    // Gives undefined when no token can be had, so the caller has to do without one.
    accessToken: () => accessTokenOf(account),
    accountId: () => account.accountId,
    async deliver(reply) {
      // The texts are loaded for each reply, so its label is in the language in use when the
      // letter is written, not the one at start-up.
      const text = await loadText(localeNameFor(appLanguageNotifier.value, locale));
      await inbox.postReply(replyLetter(reply, text('replyLabel')));
    },
  });
}

/** Sends what was left over, and looks for answers: now, and whenever people or the network come back. */
export async function startFeedbackOutbox(
  feedback: FeedbackService,
  { lifecycle, network }: Platform,
  refreshed: Promise<void> = whenQuiet(),
): Promise<void> {
  // Without a promise from the caller, this waits until the page is quiet, which keeps the
  // exchange out of the way of the start.
  await refreshed;
  // The order matters: answers are asked for only after the leftovers have been sent, and not at
  // all if sending rejects.
  const exchange = async () => {
    await feedback.flush();
    await feedback.pollReplies();
  };
  // The listeners below are added only after this first exchange, so a change of state meanwhile
  // doesn't start a second one beside it.
  await exchange();
  const returned = () => {
    // Both listeners also fire when something goes away, hence the two conditions. If the network
    // returns while the app is in the background, nothing is sent until the app resumes, and that
    // change then starts the exchange.
    if (network.isThere.value && lifecycle.state.value === 'resumed') void exchange();
  };
  lifecycle.state.listen(returned);
  network.isThere.listen(returned);
}
