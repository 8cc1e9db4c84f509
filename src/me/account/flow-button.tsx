import type { CSSProperties, ReactNode } from 'react';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './sign-in.module.css';

interface FlowActionButtonProps {
  readonly label: string;
  readonly onTap: () => void;
  readonly isPrimary?: boolean;
  readonly enabled?: boolean;
  /** It is what the sheet is busy with. */
  readonly isBusy?: boolean;
  readonly busyLabel?: string | undefined;
  readonly leading?: ReactNode;
  readonly style?: CSSProperties;
  readonly testId?: string;
}

/** One of the ways on from a step. */
export function FlowActionButton(props: FlowActionButtonProps) {
  const { label, onTap, isPrimary, enabled = true, isBusy = false, busyLabel, leading } = props;
  const type = useType();
  return (
    <Pressable
      className={classNames(styles.action, isPrimary && styles.primary)}
      enabled={enabled || isBusy}
      press={{ scale: 0.98, opacity: 0.92 }}
      style={{ ...type.plain(15, { weight: isPrimary ? 600 : 400, height: 1.3 }), ...props.style }}
      aria-busy={isBusy || undefined}
      testId={props.testId}
      onTap={isBusy ? undefined : onTap}
    >
      {isBusy ? <span className={styles.spinner} /> : leading}
      <span>{(isBusy && busyLabel) || label}</span>
    </Pressable>
  );
}

interface SheetLinkProps {
  readonly label: string;
  readonly onTap: () => void;
  readonly enabled?: boolean;
  readonly isStrong?: boolean;
  readonly testId?: string;
}

export function SheetLink({ label, onTap, enabled = true, isStrong, testId }: SheetLinkProps) {
  const type = useType();
  return (
    <Pressable
      className={classNames(styles.link, isStrong && styles.strong)}
      enabled={enabled}
      style={type.plain(13, { weight: isStrong ? 600 : 400, height: 1.3 })}
      testId={testId}
      onTap={onTap}
    >
      {label}
    </Pressable>
  );
}

/** A thin line along which something runs while one has to wait. */
export const ActivityBar = ({ isActive }: { readonly isActive: boolean }) => (
  <span className={styles.activity} data-active={isActive || undefined} aria-hidden="true" />
);
