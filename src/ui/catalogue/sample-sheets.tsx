/*
 * Opens sheets, action lists, dialogs and toasts, and shows what each of them gives back. Sheets
 * are given their content as an element, and that content closes itself through its layer; action
 * lists and dialogs are awaited, and the answer decides what opens next or what a toast says. The
 * toast samples need more care: a deletion can end by its Undo or by the toast going away, and a
 * ref shared by those callbacks makes sure it is counted once.
 */
import { useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { UnderlineTabs } from '../controls/underline-tabs.tsx';
import { useType } from '../controls/use-type.ts';
import { useLayer } from '../pages/layer-host.tsx';
import { showActionGroups, showOptionSheet } from '../sheets/action-groups.tsx';
import { showConfirmDialog } from '../sheets/confirm-dialog.tsx';
import {
  PrimaryButton,
  ReasonChip,
  SheetSubtitle,
  SheetTextLink,
  TitleText,
} from '../sheets/sheet-controls.tsx';
import { showPanelSheet } from '../sheets/sheet-surface.tsx';
import { dismissToast, showToast } from '../sheets/toast.ts';
import styles from './sample.module.css';
import { SampleButton, Samples } from './sample.tsx';

export function SheetSamples() {
  const openSheet = () => showPanelSheet(<SampleSheet />, { screen: 'askIntro' });
  const openList = () => showPanelSheet(<SampleList />, { screen: 'placePicker' });
  return (
    <Samples title="Sheets and dialogs">
      <SampleButton onTap={openSheet}>Sheet with a field</SampleButton>
      <SampleButton onTap={openList}>Sheet with a list</SampleButton>
      <SampleButton onTap={openActions}>Actions</SampleButton>
      <SampleButton onTap={openConfirmation}>Confirmation</SampleButton>
      <SampleButton onTap={openLongConfirmation}>Long confirmation</SampleButton>
      <SampleButton onTap={() => setTimeout(openSheet, 6000)}>
        Sheet that opens by itself in 6 seconds
      </SampleButton>
    </Samples>
  );
}

/**
 * Waits for one choice and follows it up. Clear asks for confirmation first, edit opens a second
 * list, and share falls to the last branch, where the toast shows the value itself. A list closed
 * without a choice ends there too, with undefined turned into words.
 */
async function openActions() {
  const chosen = await showOptionSheet({
    options: [
      { value: 'share', label: 'Share' },
      { value: 'edit', label: 'Edit', subtitle: 'Today, 14:20' },
    ],
    markedOptions: [{ value: 'clear', label: 'Clear' }],
  });
  if (chosen === 'clear') await openConfirmation();
  else if (chosen === 'edit')
    await showActionGroups([[{ value: 1, label: 'Only one' }]], { title: 'Nothing much to edit' });
  else showToast(chosen ?? 'Nothing chosen');
}

async function openConfirmation() {
  const isSure = await showConfirmDialog({
    title: 'Clear everything?',
    message: 'What is cleared can’t be brought back.',
    confirmLabel: 'Clear',
    destructive: true,
  });
  // Anything but a yes counts as no, so a dialog that was merely closed must never come back as
  // true.
  showToast(isSure ? 'Cleared' : 'Kept');
}

/**
 * Thirteen times a sentence of 39 characters makes a message of 507, enough to see how the dialog
 * copes with long text. It isn't marked as destructive, and its answer is left unused.
 */
const openLongConfirmation = () =>
  showConfirmDialog({
    title: 'Clear everything?',
    message: 'What is cleared can’t be brought back. '.repeat(13),
    confirmLabel: 'Clear',
  });

/**
 * Can be left in two ways: the main button closes the layer with 'sent' as its result, the link
 * dismisses it without one. The choice of reason lives in the sheet and is gone when it closes.
 */
function SampleSheet() {
  const text = useText();
  const layer = useLayer();
  const type = useType();
  const [reason, setReason] = useState(0);
  // Text keys, not words: the constant assertion keeps their exact names so that the lookup can
  // check them. The selection is stored as a place in this list.
  const reasons = ['recordsHoldToConfirm', 'askClosePage', 'cancelAction'] as const;
  return (
    <>
      <TitleText text={text('askFeedbackTitle')} />
      <SheetSubtitle text={text('askFeedbackShareNotice')} />
      <div className={styles.samples} style={{ paddingInline: 0 }}>
        {reasons.map((key, place) => (
          <ReasonChip
            key={key}
            text={text(key)}
            selected={reason === place}
            onTap={() => setReason(place)}
          />
        ))}
      </div>
      <input
        className={styles.field}
        style={type.plain(16)}
        aria-label={text('askFeedbackTitle')}
        placeholder={text('askFeedbackTitle')}
      />
      <PrimaryButton label={text('askFeedbackButton')} onTap={() => layer?.close('sent')} />
      <SheetTextLink text={text('cancelAction')} onTap={() => layer?.dismiss()} />
    </>
  );
}

function SampleList() {
  const type = useType();
  return (
    <>
      <TitleText text="Sixty-four lines" />
      <ul className={styles.list} style={type.plain(15)}>
        {Array.from({ length: 64 }, (_, place) => (
          <li key={place}>Line {place + 1}</li>
        ))}
      </ul>
    </>
  );
}

/** Counts how often a deletion became final, and how often it was undone. */
export function ToastSamples() {
  const text = useText();
  const type = useType();
  // The deletion that is still open to Undo. A ref and not state, because callbacks made in an
  // earlier render must see what it holds now, and changing it needs no render.
  const slot = useRef<string | undefined>(undefined);
  const [counts, setCounts] = useState({ done: 0, undone: 0 });
  const [tab, setTab] = useState(0);
  // Works from the latest counts, since it is called by toasts long after the render that made it.
  const count = (outcome: 'done' | 'undone') =>
    setCounts((before) => ({ ...before, [outcome]: before[outcome] + 1 }));

  const remove = () => {
    // The time of the tap serves as a name that tells this deletion from the one before.
    const item = `${performance.now()}`;
    showToast('Deleted', {
      durationMs: 4000,
      actionLabel: 'Undo',
      onAction: () => {
        // Emptied before the toast goes away, so that the dismissal which may follow finds another
        // value and doesn't count the same deletion as done.
        slot.current = undefined;
        count('undone');
      },
      onDismissed: () => {
        // Counts only if this deletion is still the open one; after an Undo or a newer deletion it
        // no longer is.
        if (slot.current !== item) return;
        slot.current = undefined;
        count('done');
      },
    });
    // Set after the toast is shown. If that call dismisses an older toast on the spot, the older
    // deletion still finds its own name here and is counted as done; set earlier, the new name
    // would hide it.
    slot.current = item;
  };

  return (
    <Samples
      title="Toasts"
      note={`Done ${counts.done}, undone ${counts.undone}. Another tab ends the toast, too.`}
    >
      <SampleButton onTap={() => showToast(text('askFeedbackSent'))}>Toast</SampleButton>
      <SampleButton onTap={remove}>Delete with Undo</SampleButton>
      <SampleButton onTap={() => showToast('Above', { topOffset: 60 })}>At the top</SampleButton>
      <div style={{ inlineSize: '100%', ...type.plain(14) }}>
        <UnderlineTabs
          labels={['One tab', 'Another', 'A third']}
          selected={tab}
          onSelect={(place) => {
            // Ends the toast before the tab changes, so an open deletion becomes final instead of
            // lingering over other content.
            dismissToast();
            setTab(place);
          }}
        />
      </div>
    </Samples>
  );
}
