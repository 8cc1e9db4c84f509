/** Said before any language file is there, so they stand in the script itself. */
export const startupTextKeys = [
  'startupStepReadingRecords',
  'startupStillRunning',
  'startupFailedMessage',
  'startupCopyDiagnostics',
  'startupStepInitializing',
  'startupLocalPreferencesLabel',
  'startupLocalDatabaseLabel',
  'startupStepInstallationInfo',
  'startupStepPreviousHistory',
  'startupStepRecordMigration',
  'startupStepTimeZone',
  'startupStepActionLibrary',
  'startupStepAccountRestore',
  'startupStepPhotos',
  'startupStepReady',
  'openElsewhere',
  'useHereAction',
  'otherTabSilent',
  'storageFull',
  'tryAgainButton',
] as const;

export type StartupTextKey = (typeof startupTextKeys)[number];
