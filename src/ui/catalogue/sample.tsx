/*
 * Gives the catalogue its common frame: a settings section that holds a group of samples, and a
 * small button to set them going. Both only pass their props on to shared controls and keep no
 * state.
 */
import type { ReactNode } from 'react';
import { Pressable } from '../controls/pressable.tsx';
import { SettingsSection } from '../controls/settings/settings-rows.tsx';
import { useType } from '../controls/use-type.ts';
import styles from './sample.module.css';

interface SamplesProps {
  readonly title: string;
  /**
   * Shown below the card; samples also use it to report live values.
   */
  readonly note?: string;
  readonly children: ReactNode;
}

/** A group of samples on a card. */
export function Samples({ title, note, children }: SamplesProps) {
  return (
    <SettingsSection header={title} footer={note}>
      <div className={styles.samples}>{children}</div>
    </SettingsSection>
  );
}

interface SampleButtonProps {
  /**
   * Plain text only, so a label with a number in it has to be built as one string.
   */
  readonly children: string;
  readonly onTap: () => void;
  readonly testId?: string;
}

export function SampleButton({ children, onTap, testId }: SampleButtonProps) {
  const type = useType();
  return (
    <Pressable className={styles.button} style={type.plain(14)} onTap={onTap} testId={testId}>
      {children}
    </Pressable>
  );
}
