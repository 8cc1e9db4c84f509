/*
 * Draws a chevron with a label and dismisses the surrounding layer on a tap. The label is a string
 * or a function that gets the current texts.
 */
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import type { Words } from '#ui/sheets/toast.ts';
import { BackChevron } from '#ui/text/chevrons.tsx';
import styles from './classics.module.css';

/** The way back, by the name of where it leads. */
export function BackLink({ label, testId }: { readonly label: Words; readonly testId: string }) {
  const text = useText();
  const type = useType();
  // May be missing outside a layer; the tap then does nothing.
  const layer = useLayer();
  return (
    <Pressable
      className={styles.back}
      style={type.plain(15)}
      testId={testId}
      onTap={() => layer?.dismiss()}
    >
      <BackChevron /> {typeof label === 'string' ? label : label(text)}
    </Pressable>
  );
}
