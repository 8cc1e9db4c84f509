/*
 * Draws a link that opens a sheet with ways to get help. SupportLink hands its messages to
 * showSupport at the tap, and the open sheet keeps what it found then, whatever messages come
 * later.
 */
import { useText } from '#l10n/use-text.tsx';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useType } from '#ui/controls/use-type.ts';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import { TextAction } from '../ink/text-action.tsx';
import styles from './show-support.module.css';
import { SupportPanel } from './support-panel.tsx';

/** The help that was sent last, or that of the device's region. */
async function showSupport(messages: readonly MessageView[]): Promise<void> {
  // Searches from the end for a message that carries support, which needn't be the last one. If
  // none does, the panel gets undefined.
  const support = messages.findLast(({ crisisSupport }) => crisisSupport)?.crisisSupport;
  await showPanelSheet(
    <div data-testid="ask-support-sheet">
      <SupportPanel support={support} isInSheet />
    </div>,
    { screen: 'askSupport' },
  );
}

/** Where nothing can be asked, help is still at hand. */
export function SupportLink({ messages }: { readonly messages: readonly MessageView[] }) {
  const text = useText();
  const type = useType();
  return (
    <p className={styles.link}>
      <TextAction
        style={type.plain(13, { height: 1.5, em: 0.04 })}
        leadsOn
        testId="ask-quota-help-line"
        onTap={() => void showSupport(messages)}
      >
        {text('askCrisisResourcesTitle')}
      </TextAction>
    </p>
  );
}
