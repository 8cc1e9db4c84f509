/*
 * Builds the function behind the "more" button: it offers to share, edit or clear the birth, and
 * runs what was chosen. Each option carries its action as its value, so the sheet only has to hand
 * one back. Clearing asks for confirmation first and reports its outcome in a toast.
 */
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { openSharePanel } from '#services/share-panel.ts';
import { useServices } from '#services/use-services.ts';
import { showOptionSheet } from '#ui/sheets/action-groups.tsx';
import { showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { natalShareItem } from '../share/natal-share-item.ts';

/** What can be done with the birth as a whole. */
export function useMoreMenu(): () => Promise<void> {
  const text = useText();
  const { natal, settings } = useServices();

  async function clear(): Promise<void> {
    // Taken before the dialog waits for an answer, so the clearing applies to the scope in which
    // it was asked for.
    const scope = settings.pageScope;
    const isSure = await showConfirmDialog({
      title: text('natalClearConfirmTitle'),
      message: text('natalClearEffectNote'),
      confirmLabel: text('natalClear'),
      destructive: true,
    });
    if (!isSure) return;
    try {
      await natal.clear(scope);
      showToast((words) => words('natalCleared'));
    } catch (error) {
      console.warn(`The birth could not be cleared: ${error}`);
      showToast((words) => words('natalNotCleared'), { durationMs: 4000 });
    }
  }

  return async () => {
    // Read when the menu opens, not when the page was drawn. Without a chart there is nothing to
    // share, and that option is left out.
    const chart = natal.chartOf(natal.shownEntry);
    const share = async () => chart && openSharePanel(natalShareItem(chart));
    const edit = () => openRoute('natalEdit', { editExisting: true });
    const chosen = await showOptionSheet<() => Promise<unknown>>({
      options: chart ? [{ value: share, label: text('natalShareDetails') }] : [],
      extraOptions: [{ value: edit, label: text('editBirthDetails') }],
      markedOptions: [{ value: clear, label: text('natalClearDetails') }],
    });
    // Nothing runs when the sheet closes without a choice.
    await chosen?.();
  };
}
