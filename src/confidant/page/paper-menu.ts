/*
 * Opens a sheet with the option to share the sign and, if onClear is given, a marked one to clear
 * its questions, then carries out the choice. Closing the sheet without choosing does nothing.
 */
import type { Text } from '#l10n/text.ts';
import { signShareItem } from '#reading/share/sign-share-item.ts';
import type { AppServices } from '#services/services.ts';
import { openSharePanel } from '#services/share-panel.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { showOptionSheet } from '#ui/sheets/action-groups.tsx';

interface PaperMenu {
  readonly sign: SignResult;
  readonly services: AppServices;
  /** Left out where nothing was asked. */
  readonly onClear?: (() => void) | undefined;
}

/** What else can be done with a paper. */
export async function openPaperMenu(text: Text, { sign, services, onClear }: PaperMenu) {
  const choice = await showOptionSheet<'share' | 'clear'>({
    options: [{ value: 'share', label: text('shareAction') }],
    markedOptions: onClear ? [{ value: 'clear', label: text('askClearQuestions') }] : [],
  });
  if (choice === 'clear') onClear?.();
  if (choice !== 'share') return;
  // Taken after the choice, so what is shared comes from the readings and library of that moment.
  const { current: readings, photos, repository, changes } = services.readings;
  const { library } = repository.libraries.value;
  await openSharePanel(signShareItem({ sign, readings, changes, photos, library }));
}
