/*
 * Small presentational pieces for a chooser: text at three sizes, a primary button and a step
 * badge. They keep no state of their own; fonts come from `useType`, the rest of the look from the
 * style module.
 */
import type { ReactNode } from 'react';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './chooser-parts.module.css';
import { ProgressRing } from './progress-ring.tsx';

interface TextProps {
  readonly children: ReactNode;
}

export function ChooserHeading({ children }: TextProps) {
  const type = useType();
  return (
    <p className={styles.heading} style={type.plain(14, { height: 1.85, em: 0.02 })}>
      {children}
    </p>
  );
}

interface ChooserBodyTextProps extends TextProps {
  /**
   * Also the name of the class in the style module, so a new tone needs a class there.
   */
  readonly tone: 'accent' | 'warning';
}

/**
 * The status role makes this a polite live region: screen readers announce a changed text without
 * moving the focus.
 */
export function ChooserBodyText({ tone, children }: ChooserBodyTextProps) {
  const type = useType();
  return (
    <p
      className={classNames(styles.body, styles[tone])}
      style={type.plain(13, { height: 1.6, em: 0.03 })}
      role="status"
    >
      {children}
    </p>
  );
}

export function ChooserCaption({ children }: TextProps) {
  const type = useType();
  return (
    <p className={styles.caption} style={type.plain(12, { height: 1.6, em: 0.04 })}>
      {children}
    </p>
  );
}

interface ChooserPrimaryButtonProps {
  readonly label: string;
  readonly onTap?: () => void;
  /** For a way out, not a step on. */
  readonly isQuiet?: boolean;
  /**
   * While true the button is disabled and a ring stands before the label, which stays readable.
   */
  readonly isBusy?: boolean;
}

/**
 * Quiet and normal buttons share one test id, so a test finds either in the same way.
 */
export function ChooserPrimaryButton(props: ChooserPrimaryButtonProps) {
  const { label, onTap, isQuiet = false, isBusy = false } = props;
  const type = useType();
  return (
    <Pressable
      className={classNames(styles.primary, isQuiet && styles.quiet)}
      aria-busy={isBusy}
      enabled={!isBusy}
      press={{ scale: 0.98, opacity: 0.92 }}
      style={type.plain(15.5, { height: 1.2 })}
      testId="solar-place-primary"
      onTap={onTap}
    >
      {isBusy && <ProgressRing size={14} stroke={1.6} />}
      <FittedText className={styles.label}>{label}</FittedText>
    </Pressable>
  );
}

/** A small seal, pressed a little askew. */
export function ChooserStepBadge({ isDone }: { readonly isDone: boolean }) {
  // Hidden from assistive technology, so whether the step is done has to be told in words
  // elsewhere.
  return (
    <span className={styles.badge} aria-hidden="true">
      {isDone ? '✓' : '川'}
    </span>
  );
}
