/*
 * Holds the questions that `backup-page.tsx` asks before it exports, imports or erases. Each
 * exported function pushes a dialog and gives a promise of its answer; nothing stored is changed
 * here. The import dialog does the most: it takes a text that was pasted, typed or read from a
 * file, has it previewed, and closes only with a preview that holds a backup. The two questions
 * about differing data share one dialog.
 */
import { useEffect, useRef, useState } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import {
  type BackupPreview,
  type ImportInvalidReason,
  previewBackup,
} from '#store/backup/preview-backup.ts';
import type { BackupChoice } from '#store/backup/restore-backup.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { HoldToConfirmButton } from '#ui/controls/hold-to-confirm.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton, SheetTextLink } from '#ui/sheets/sheet-controls.tsx';
import styles from './backup-dialogs.module.css';

const quiet = { color: 'var(--sheet-secondary-text)' };
const strong = { color: 'var(--accent)', weight: 600 };

/**
 * Has no value, unlike the buttons that answer a question. `backup-page.tsx` takes a missing
 * answer as a wish to stop.
 */
function CancelButton() {
  return <DialogButton {...quiet}>{useText()('cancelAction')}</DialogButton>;
}

function ExportQuestion() {
  const text = useText();
  return (
    <DialogCard
      title={text('backupIncludesBirthDetails')}
      buttons={
        <>
          <CancelButton />
          <DialogButton {...strong} value testId="backup-export-anyway">
            {text('backupExportAnyway')}
          </DialogButton>
        </>
      }
    />
  );
}

/** Whoever hands a backup on should know that it tells of a birth. */
export const askToExportBirth = () =>
  pushDialogRoute<true>(<ExportQuestion />, { screen: 'backupExport' });

interface ChoiceProps {
  readonly title: FixedMessageKey;
  readonly note?: FixedMessageKey;
  readonly useBackup: FixedMessageKey;
  /**
   * Decides only which button is drawn strongly. Nothing is chosen beforehand, and both buttons
   * answer with their own value.
   */
  readonly recommended: BackupChoice;
}

function BackupChoiceDialog({ title, note, useBackup, recommended }: ChoiceProps) {
  const text = useText();
  const look = (choice: BackupChoice) => (choice === recommended ? strong : quiet);
  return (
    <DialogCard
      title={text(title)}
      buttons={
        <>
          <DialogButton {...look('local')} value="local" testId="backup-keep-local">
            {text('syncKeepDeviceCopy')}
          </DialogButton>
          <DialogButton {...look('backup')} value="backup" testId="backup-use-backup">
            {text(useBackup)}
          </DialogButton>
        </>
      }
    >
      {note && text(note)}
    </DialogCard>
  );
}

/**
 * The caller picks the recommendation: `importBackup` passes 'backup' when the user's own count is
 * 0, otherwise 'local'.
 */
export const askForSeed = (recommended: BackupChoice) =>
  pushDialogRoute<BackupChoice>(
    <BackupChoiceDialog
      title="backupDialsDiffer"
      note="backupDialMatchNote"
      useBackup="backupUseBackup"
      recommended={recommended}
    />,
    { screen: 'backupSeedConflict' },
  );

/**
 * Here the backup is recommended whatever the device holds, and no note is shown.
 */
export const askForBirth = () =>
  pushDialogRoute<BackupChoice>(
    <BackupChoiceDialog
      title="backupBirthDetailsDiffer"
      useBackup="backupUseBackupData"
      recommended="backup"
    />,
    { screen: 'backupNatalConflict' },
  );

/**
 * Only those members of the union that carry a backup. A preview with a reason stays inside the
 * import dialog, so callers needn't look for failures.
 */
export type ReadableBackup = Extract<BackupPreview, { readonly backup: unknown }>;

/**
 * As a full record it doesn't compile when a new reason has no message. Two reasons share one
 * message, since the user can do nothing different about them.
 */
const failures: Readonly<Record<ImportInvalidReason, FixedMessageKey>> = {
  malformed: 'backupUnreadable',
  missingSeed: 'backupUnreadable',
  unknownRules: 'backupFromNewerVersion',
};

/** A field with megabytes in it would keep a phone busy. */
const longestShown = 2000;
/**
 * Shortens only what is drawn; `pasted` keeps the whole text, and that is what `read` hands on. Of
 * 2500 characters the first 2000 are shown with an ellipsis, while exactly 2000 are shown whole.
 */
const shownPart = (pasted: string) =>
  pasted.length > longestShown ? `${pasted.slice(0, longestShown)}…` : pasted;

function ImportDialog() {
  const text = useText();
  const type = useType();
  const services = useServices();
  const layer = useLayer();
  const [pasted, setPasted] = useState('');
  const [isReading, setReading] = useState(false);
  const [failure, setFailure] = useState<ImportInvalidReason>();
  // The paragraph is in the page even without a failure, merely hidden, so the ref is set by the
  // time the effect uses it.
  const told = useRef<HTMLParagraphElement>(null);
  useEffect(() => {
    // With large letters it stands below what is in sight.
    if (failure) told.current!.scrollIntoView({ block: 'nearest' });
  }, [failure]);

  // Any new text takes the old message away, as that spoke of the text before it.
  const write = (words: string) => {
    setPasted(words);
    setFailure(undefined);
  };
  const chooseFile = async () => {
    try {
      // Undefined leaves the field and its message as they were; an empty file, being a text,
      // would still replace what is there.
      const words = await services.platform.textFiles.choose();
      if (words !== undefined) write(words);
    } catch {
      // A file that can't be read gets the same message as a text that makes no sense.
      setFailure('malformed');
    }
  };
  // Clears the failure before it begins. Otherwise the same reason twice in a row would change no
  // state, and the effect above wouldn't bring the message into sight again.
  const read = async () => {
    const words = pasted.trim();
    if (isReading || words === '') return;
    setReading(true);
    setFailure(undefined);
    // A rejection is turned into a malformed preview, so that both kinds of failure take the same
    // way out and the field is released in either case.
    const preview = await previewBackup(services, words).catch(
      (): BackupPreview => ({ reason: 'malformed' }),
    );
    setReading(false);
    // With a reason the dialog stays open and keeps the text; without one the preview itself
    // becomes the answer.
    if (preview.reason) setFailure(preview.reason);
    else layer?.close(preview);
  };

  return (
    <DialogCard
      title={text('backupImportAction')}
      buttons={
        <>
          <CancelButton />
          <DialogButton {...strong} testId="backup-import-go" onTap={() => void read()}>
            {text('backupImport')}
          </DialogButton>
        </>
      }
    >
      {services.settings.scope === guestScope && (
        <p className={styles.note}>{text('backupImportReplacesNote')}</p>
      )}
      <textarea
        className={styles.field}
        style={inField(type.plain(12, { height: 1.4 }))}
        rows={4}
        value={shownPart(pasted)}
        readOnly={isReading}
        aria-label={text('backupPasteExported')}
        aria-busy={isReading}
        placeholder={text('backupPasteExported')}
        autoCapitalize="off"
        autoComplete="off"
        spellCheck={false}
        data-testid="backup-import-field"
        onChange={(event) => write(event.target.value)}
        onPaste={(event) => {
          // A paste of 2001 characters or more never enters the field: the browser's own insertion
          // is stopped and the whole text goes straight into the state, replacing what was there.
          // Shorter ones are left to the browser, which inserts them at the caret and reports
          // through `onChange`.
          const words = event.clipboardData.getData('text/plain');
          if (isReading || words.length <= longestShown) return;
          event.preventDefault();
          write(words);
        }}
      />
      <SheetTextLink
        text={text('backupChooseFile')}
        testId="backup-choose-file"
        onTap={() => {
          if (!isReading) void chooseFile();
        }}
      />
      <p ref={told} className={styles.failure} role="alert" hidden={!failure}>
        {failure && text(failures[failure])}
      </p>
    </DialogCard>
  );
}

/** Gives a backup that can be brought in; one that can't be read stays in its field. */
export const askForBackup = () =>
  pushDialogRoute<ReadableBackup>(<ImportDialog />, { screen: 'backupImport' });

/**
 * The only way to answer true is to hold the button to its end.
 */
function EraseDialog({ isGuest }: { readonly isGuest: boolean }) {
  const text = useText();
  const layer = useLayer();
  return (
    <DialogCard
      title={text(isGuest ? 'recordsClearLocal' : 'recordsDeleteAllRecords')}
      titleColor="var(--seal-text)"
      buttons={<CancelButton />}
    >
      <p className={styles.note}>{text('recordsHoldToConfirm')}</p>
      <div className={styles.hold}>
        <HoldToConfirmButton
          label={text(isGuest ? 'recordsClearAll' : 'recordsDeleteAll')}
          testId="backup-erase-hold"
          onConfirmed={() => layer?.answer(true)}
        />
      </div>
    </DialogCard>
  );
}

export const askToHoldForErasing = (isGuest: boolean) =>
  pushDialogRoute<true>(<EraseDialog isGuest={isGuest} />, { screen: 'accountDelete' });
