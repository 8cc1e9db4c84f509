/*
 * Draws the rows for export, import and erasing, and carries each of them out. All three go the
 * same way: ask first, then run the change through `doAlone`, then tell the outcome in a toast.
 * What is under way lives outside the component, so a page opened again still shows it. Import and
 * erasing also remember whose records they were asked about and stop if that has changed.
 */
import { ValueNotifier } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { clearCachedDeviceLocation } from '#place/location/location-fix.ts';
import { observerPlaceRevision } from '#place/location/solar-observer.ts';
import { ProgressRing } from '#place/picker/progress-ring.tsx';
import type { Platform } from '#platform/platform.ts';
import { keepChange } from '#services/keep-change.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { buildBackupDocument } from '#store/backup/build-backup-document.ts';
import { eraseScopeLocalRecords } from '#store/backup/erase-local-records.ts';
import { restoreBackup } from '#store/backup/restore-backup.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';
import { useValue } from '#ui/use-value.ts';
import {
  askForBackup,
  askForBirth,
  askForSeed,
  askToExportBirth,
  askToHoldForErasing,
} from './backup-dialogs.tsx';

/**
 * These names go into the test ids of the rows as well, as in 'backup-export'.
 */
type Work = 'export' | 'import' | 'erase';

/** Goes on when its page is left, and lets nothing else begin. */
const atWork = new ValueNotifier<Work | undefined>(undefined);

/**
 * The value is cleared even when the change throws. Left set, it would keep every row from
 * beginning anything until the app is started anew.
 */
async function doAlone<T>(work: Work, change: () => Promise<T>): Promise<T> {
  atWork.value = work;
  try {
    return await change();
  } finally {
    atWork.value = undefined;
  }
}

/** After some years a backup can be longer than the clipboard takes; then it becomes a file. */
async function handOut({ clipboard, textFiles }: Platform, backup: Promise<string>) {
  // The clipboard is given the promise, so the call can be made before the document is built.
  // False leads on to the file.
  if (await clipboard.writeText(backup)) return 'backupCopiedToClipboard';
  try {
    // Awaits the same promise, so nothing is built twice. If the building itself failed, it throws
    // here and ends as 'copyFailed'.
    textFiles.save(await backup, 'tessavel-backup.json');
    return 'backupSavedAsFile';
  } catch {
    return 'copyFailed';
  }
}

/**
 * The question comes only when there is an entry about a birth; any answer but the button for
 * going on ends the export before a document is built.
 */
async function exportBackup(services: AppServices): Promise<void> {
  if (services.natal.entry && !(await askToExportBirth())) return;
  const outcome = await doAlone('export', () =>
    handOut(services.platform, buildBackupDocument(services)),
  );
  showToast((text) => text(outcome));
}

async function importBackup(services: AppServices): Promise<void> {
  const { settings, sound } = services;
  // Taken before the first dialog and compared after the last one. Somebody may sign in or out
  // while the questions stand open, and the backup would then go into the records of another
  // scope.
  const { scope } = settings;
  const preview = await askForBackup();
  if (!preview) return;
  const { backup, hasOtherSeed, hasOtherBirth, ownSeedCount } = preview;
  // Without a difference the answer is 'local' and nothing is asked. A dialog that is left gives
  // no answer, and the import ends with nothing yet changed.
  const seed = hasOtherSeed ? await askForSeed(ownSeedCount === 0 ? 'backup' : 'local') : 'local';
  if (!seed) return;
  const natal = hasOtherBirth ? await askForBirth() : 'local';
  if (!natal || settings.scope !== scope) return;
  const isKept = await doAlone('import', () =>
    keepChange(restoreBackup(services, backup, { seed, natal })),
  );
  // These two follow whether or not the change was kept; only the toast depends on it. The raised
  // revision makes `usePlaceSummary` on the calendar page look for the place again.
  applySoundSettings(sound, settings);
  observerPlaceRevision.value += 1;
  if (isKept) showToast((text) => text('backupImported'));
}

/**
 * Two steps in a row: the hold dialog opens only after the first has been confirmed, and leaving
 * either one means no.
 */
async function confirmEraseLocalRecords(text: Text, isGuest: boolean): Promise<boolean> {
  const isSure = await showConfirmDialog({
    title: text(isGuest ? 'recordsClearLocalTitle' : 'recordsDeleteAllTitle'),
    message: text(isGuest ? 'recordsClearLocalNote' : 'recordsDeleteAccountDataNote'),
    confirmLabel: text('recordsContinue'),
    destructive: true,
  });
  return isSure && (await askToHoldForErasing(isGuest)) === true;
}

async function eraseRecords(services: AppServices, text: Text): Promise<void> {
  const { settings } = services;
  const { scope } = settings;
  const isGuest = scope === guestScope;
  // Whoever was asked may have signed in or out meanwhile.
  if (!(await confirmEraseLocalRecords(text, isGuest)) || settings.scope !== scope) return;
  // One change made of two parts, in this order: if erasing the records fails, the cached location
  // is left alone, and `keepChange` is given a single promise for both.
  const erase = async () => {
    await eraseScopeLocalRecords(services);
    await clearCachedDeviceLocation(settings);
  };
  const isErased = await doAlone('erase', () => keepChange(erase()));
  observerPlaceRevision.value += 1;
  if (isErased) showToast((text) => text(isGuest ? 'recordsCleared' : 'recordsDeleted'));
}

/** Takes all that is kept out as a text, brings it back, or erases it. */
export function BackupPage() {
  const text = useText();
  const services = useServices();
  // Followed as a value, so the words on the page change when the user signs in or out while it is
  // open.
  const isGuest = useValue(services.settings.scopeNotifier) === guestScope;
  const work = useValue(atWork);
  const rowOf = (name: Work, begin: () => Promise<void>) => ({
    testId: `backup-${name}`,
    'aria-busy': work === name,
    trailing: work === name && <ProgressRing size={18} />,
    // Looks at the notifier itself, not at `work`, which is only as new as the last drawing.
    onTap: () => {
      if (atWork.value === undefined) void begin();
    },
  });
  return (
    <SettingsPage title={text('backupAndRestore')}>
      <SettingsSection
        footer={text(isGuest ? 'recordsSavedOnDeviceNote' : 'recordsSavedToAccountNote')}
      >
        <SettingsNavRow
          title={text('backupExport')}
          subtitle={text('backupWithoutPhotos')}
          {...rowOf('export', () => exportBackup(services))}
        />
        <SettingsNavRow
          title={text('backupImportAction')}
          {...rowOf('import', () => importBackup(services))}
        />
      </SettingsSection>
      <SettingsSection>
        <SettingsNavRow
          accentTitle
          title={text(isGuest ? 'recordsClearLocal' : 'recordsDeleteAllRecords')}
          {...rowOf('erase', () => eraseRecords(services, text))}
        />
      </SettingsSection>
    </SettingsPage>
  );
}
