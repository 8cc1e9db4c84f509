import type { CSSProperties, ReactNode } from 'react';
import { Pressable, type PressableProps } from '#ui/controls/pressable.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './text-action.module.css';

interface TextActionProps extends Pick<PressableProps, 'aria-label' | 'role' | 'onTap' | 'testId'> {
  readonly style: CSSProperties;
  readonly children: ReactNode;
  /** Ends in a sign that it leads on. */
  readonly leadsOn?: boolean;
}

/** A few words in a line of text that can be tapped. */
export function TextAction({ children, leadsOn, ...action }: TextActionProps) {
  return (
    <Pressable className={styles.action} {...action}>
      {children}
      {leadsOn && (
        <>
          {' '}
          <ForwardChevron />
        </>
      )}
    </Pressable>
  );
}
