/*
 * Holds the small text and button pieces that sheets and dialogs are put together from. They keep
 * no state of their own: labels, selection and handlers come in as props, and each takes its type
 * styles from the same hook. The dialog button is the one piece that knows the layer around it and
 * can answer it by itself.
 */
import type { ReactNode } from 'react';
import { FittedText } from '../controls/fitted-text.tsx';
import { Pressable } from '../controls/pressable.tsx';
import { useType } from '../controls/use-type.ts';
import { useLayer } from '../pages/layer-host.tsx';
import { Sentences } from '../text/sentences.tsx';
import styles from './sheet-controls.module.css';

interface TitleTextProps {
  readonly text: string;
  readonly fontSize?: number;
}

export function TitleText({ text, fontSize = 18 }: TitleTextProps) {
  const type = useType();
  return (
    <h2 className={styles.title} style={type.display(fontSize, { height: 1.3, em: 0.1 })}>
      <Sentences>{text}</Sentences>
    </h2>
  );
}

export function SheetSubtitle({ text }: { readonly text: string }) {
  const type = useType();
  return (
    <p className={styles.subtitle} style={type.plain(13, { height: 1.6, em: 0.04 })}>
      {text}
    </p>
  );
}

interface PrimaryButtonProps {
  /**
   * Not cut to one line: the button fits it into two.
   */
  readonly label: string;
  /** Left out, the button is there but can't be used. */
  readonly onTap?: () => void;
  readonly letterSpacingEm?: number;
  readonly testId?: string;
}

/**
 * Whether the button is enabled follows from the handler alone. A form that isn't ready passes
 * undefined instead of a handler that does nothing.
 */
export function PrimaryButton({
  label,
  onTap,
  letterSpacingEm = 0.24,
  testId,
}: PrimaryButtonProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.primary}
      enabled={onTap !== undefined}
      press={{ scale: 0.98, opacity: 0.92 }}
      style={type.plain(15, { weight: 600, height: 1.2, em: letterSpacingEm })}
      testId={testId}
      onTap={onTap}
    >
      <FittedText lines={2}>{label}</FittedText>
    </Pressable>
  );
}

interface SheetTextLinkProps {
  readonly text: string;
  readonly onTap: () => void;
  readonly testId?: string;
}

/**
 * Has no disabled state, unlike the primary button, so the handler is required.
 */
export function SheetTextLink({ text, onTap, testId }: SheetTextLinkProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.link}
      style={type.plain(13, { height: 1.3, em: 0.06 })}
      testId={testId}
      onTap={onTap}
    >
      {text}
    </Pressable>
  );
}

interface ReasonChipProps {
  readonly text: string;
  /**
   * Only shown, never changed here. The parent has to pass a new value after a tap, or the chip
   * stays as it was.
   */
  readonly selected: boolean;
  readonly onTap: () => void;
  readonly testId?: string;
}

export function ReasonChip({ text, selected, onTap, testId }: ReasonChipProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.chip}
      aria-pressed={selected}
      style={type.plain(13, { height: 1.3, em: 0.04 })}
      testId={testId}
      onTap={onTap}
    >
      {text}
    </Pressable>
  );
}

interface DialogButtonProps<Result> {
  readonly children: ReactNode;
  readonly color: string;
  /**
   * Left out, the default tap answers with undefined, which the confirm dialog counts as a no.
   */
  readonly value?: Result;
  /** For what has to be done before the dialog may close. */
  readonly onTap?: () => void;
  readonly weight?: number;
  readonly testId?: string;
}

/** Closes the dialog around it with its value. */
export function DialogButton<Result>(props: DialogButtonProps<Result>) {
  // Taken from the props apart from the handler, whose default needs the layer that the hook below
  // provides.
  const { children, color, value, weight, testId } = props;
  const type = useType();
  const layer = useLayer();
  // A handler that is passed in replaces the default entirely: the value is then not used, and the
  // handler itself has to answer the layer. With no layer around, the default does nothing.
  const { onTap = () => layer?.answer(value) } = props;
  return (
    <Pressable
      className={styles.dialogButton}
      style={{ ...type.plain(15, { height: 1.2, em: 0.08, weight }), color }}
      testId={testId}
      onTap={onTap}
    >
      {children}
    </Pressable>
  );
}
