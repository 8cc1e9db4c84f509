/*
 * Shows a card that asks for an answer and waits for it. The route function opens a layer with the
 * dialog frame around any content and passes on the layer's result, which is undefined when no
 * answer was given. The confirm dialog fills the card with a cancel and a confirming button, each
 * of which answers the layer with its own value. Its public call then folds the three outcomes,
 * true, false and undefined, into a plain boolean.
 */
import { type CSSProperties, type ReactNode, useId } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { FittedText } from '../controls/fitted-text.tsx';
import { useType } from '../controls/use-type.ts';
import { appLayers, type FrameProps } from '../pages/layer-stack.ts';
import { useTimedPhases } from '../pages/page-routes.tsx';
import type { ScreenId } from '../pages/screen-id.ts';
import type { Skin } from '../skin/skins.ts';
import styles from './confirm-dialog.module.css';
import { DialogButton } from './sheet-controls.tsx';

/**
 * Used both for the layer's timed phases and for the style sheet's time variable, so the two can't
 * drift apart.
 */
const dialogMs = 200;

/** A card in the middle of the screen. A touch beside it is a no. */
function DialogFrame({ layer, children }: FrameProps) {
  // Coming and leaving take the same time. The frame has no finger to follow, so time alone moves
  // it on, unlike a sheet, whose motion reports when it has arrived.
  useTimedPhases(layer, dialogMs, dialogMs);
  return (
    // biome-ignore lint/a11y: a keyboard has Escape, and a screen reader the buttons
    <div
      className={styles.area}
      style={{ '--dialog-time': `${dialogMs}ms` } as CSSProperties}
      data-leaving={layer.phase === 'leaving' || undefined}
      onClick={(event) => event.target === event.currentTarget && layer.dismiss()}
    >
      {children}
    </div>
  );
}

/**
 * Callers have to reckon with undefined. The content must reach the layer itself, as the dialog
 * buttons do, to give any other answer.
 */
export function pushDialogRoute<Result>(
  content: ReactNode,
  { screen, skin }: { readonly screen: ScreenId; readonly skin?: Skin },
): Promise<Result | undefined> {
  return appLayers.open<Result>({ screen, skin, content, frame: DialogFrame }).result;
}

interface DialogCardProps {
  readonly title: string;
  /**
   * Left out, no inline colour is set and the title keeps the one from its styles.
   */
  readonly titleColor?: string;
  readonly testId?: string;
  readonly children?: ReactNode;
  readonly buttons: ReactNode;
}

/**
 * The ids are made per card, so two cards on the page don't share them. The description is only
 * pointed at when there is a body, since otherwise the id would lead to no element.
 */
export function DialogCard({ title, titleColor, testId, children, buttons }: DialogCardProps) {
  const type = useType();
  const titleId = useId();
  const bodyId = useId();
  return (
    <div
      className={styles.card}
      role="alertdialog"
      aria-modal="true"
      aria-labelledby={titleId}
      aria-describedby={children ? bodyId : undefined}
      data-testid={testId}
    >
      <div className={styles.words}>
        <h2
          id={titleId}
          className={styles.title}
          style={{ ...type.serif(18, { height: 1.3, em: 0.08 }), color: titleColor }}
        >
          <FittedText lines={6} wholeWords>
            {title}
          </FittedText>
        </h2>
        {children && (
          <div id={bodyId} className={styles.body} style={type.plain(14, { height: 1.6 })}>
            {children}
          </div>
        )}
      </div>
      <div className={styles.buttons}>{buttons}</div>
    </div>
  );
}

interface ConfirmOptions {
  readonly title: string;
  readonly message: string;
  readonly confirmLabel: string;
  readonly destructive?: boolean;
  readonly skin?: Skin;
}

/**
 * A destructive question colours both the title and the confirming button; the cancel button looks
 * the same either way.
 */
function ConfirmDialog({ title, message, confirmLabel, destructive = false }: ConfirmOptions) {
  const text = useText();
  const red = 'var(--seal-text)';
  return (
    <DialogCard
      title={title}
      titleColor={destructive ? red : undefined}
      buttons={
        <>
          <DialogButton value={false} color="var(--sheet-secondary-text)">
            {text('cancelAction')}
          </DialogButton>
          <DialogButton value color={destructive ? red : 'var(--accent)'} weight={600}>
            {confirmLabel}
          </DialogButton>
        </>
      }
    >
      {message}
    </DialogCard>
  );
}

/** Asks yes or no; anything but the confirming button is a no. */
export async function showConfirmDialog(options: ConfirmOptions): Promise<boolean> {
  const answer = await pushDialogRoute<boolean>(<ConfirmDialog {...options} />, {
    screen: 'confirmAction',
    skin: options.skin,
  });
  // The strict comparison makes undefined, from a touch beside the card, the same as false from
  // the cancel button.
  return answer === true;
}
