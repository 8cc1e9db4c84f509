/*
 * Draws the boot screen from the state of the start: a turning ring, the question about an app
 * open elsewhere, or a notice with a button. BootScreen holds no state of its own; BootGate
 * renders it again when the progress changes or the time limit has passed. The texts come from the
 * start-up's own set, in the language that the setting and the platform's language tags lead to.
 */
import { useLayoutEffect, useRef } from 'react';
import type { StartupFailure } from '#base/startup-failure.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { localeForAppLanguage, localeNameOf } from '#l10n/app-locale.ts';
import { directionOf, languageTagOf } from '#l10n/locales.ts';
import { startupTextFor } from '#l10n/startup-text.ts';
import type { StartupTextKey } from '#l10n/startup-text-keys.ts';
import type { Platform } from '#platform/platform.ts';
import { useValue } from '#ui/use-value.ts';
import { OpenElsewhere } from './open-elsewhere.tsx';
import { type StartupProgress, type StartupStage, startupNoticeStage } from './startup-progress.ts';

/**
 * The Record type makes a new stage without a label a type error.
 */
const stageLabels: Readonly<Record<StartupStage, StartupTextKey>> = {
  preferences: 'startupLocalPreferencesLabel',
  database: 'startupLocalDatabaseLabel',
  installation: 'startupStepInstallationInfo',
  history: 'startupStepPreviousHistory',
  records: 'startupStepRecordMigration',
  timezone: 'startupStepTimeZone',
  actions: 'startupStepActionLibrary',
  account: 'startupStepAccountRestore',
  photos: 'startupStepPhotos',
  ready: 'startupStepReady',
};

/**
 * A full storage can show in the code or in the type of the failure, so both are asked. Without a
 * failure this is false.
 */
const isFullStorage = (failure: StartupFailure | undefined): boolean =>
  failure?.code === 'full' || failure?.type === 'QuotaExceededError';

interface BootScreenProps {
  readonly platform: Platform;
  readonly progress: StartupProgress;
  readonly noticeShown: boolean;
}

/** What people see until the app is there. Its first look stands in the page itself. */
export function BootScreen({ platform, progress, noticeShown }: BootScreenProps) {
  const language = useValue(appLanguageNotifier);
  const locale = localeNameOf(localeForAppLanguage(language, platform.locale.languageTags()));
  const { localeName, text } = startupTextFor(locale);
  const stage = startupNoticeStage(progress);

  let content = <Ring label={text('startupStepReadingRecords')} />;
  // The order decides: an app open elsewhere goes before a failure, and a full storage before the
  // general notice, which would hide its reason.
  if (progress.takeOver) {
    content = <OpenElsewhere text={text} takeOver={progress.takeOver} />;
  } else if (progress.failed && isFullStorage(progress.failure)) {
    content = (
      <>
        <p role="alert">{text('storageFull')}</p>
        <button type="button" onClick={platform.lifecycle.restart}>
          {text('tryAgainButton')}
        </button>
      </>
    );
  } else if (noticeShown || progress.failed) {
    // One notice serves two cases. A failure takes the words even when the slow start was already
    // told of. Before any stage is known, the line says that the app is initializing.
    content = (
      <>
        <p role="alert">{text(progress.failed ? 'startupFailedMessage' : 'startupStillRunning')}</p>
        <p className="startup-stage">
          {text(stage ? stageLabels[stage] : 'startupStepInitializing')}
        </p>
        <button type="button" onClick={() => platform.clipboard.writeText(progress.reportJson)}>
          {text('startupCopyDiagnostics')}
        </button>
      </>
    );
  }
  return (
    <div className="startup" lang={languageTagOf(localeName)} dir={directionOf(localeName)}>
      {content}
    </div>
  );
}

function Ring({ label }: { readonly label: string }) {
  const ring = useRef<SVGSVGElement>(null);
  // It takes over from the page's own ring, which has been turning since the first frame.
  useLayoutEffect(() => {
    // Zero is the beginning of the page's timeline, so the angle depends on the page's age alone.
    // If a turn took 1000 ms, a ring put in at 2300 ms would stand at 300 ms of its third turn,
    // not at the start of a first. As a layout effect this happens before the ring is painted, so
    // no jump is seen.
    for (const turn of ring.current?.getAnimations() ?? []) turn.startTime = 0;
  }, []);
  return (
    <svg
      ref={ring}
      className="startup-ring"
      viewBox="0 0 36 36"
      role="progressbar"
      aria-label={label}
    >
      <path d="M18 2a16 16 0 0 1 16 16" />
    </svg>
  );
}
