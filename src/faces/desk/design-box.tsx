import type { ReactNode } from 'react';
import { useSize } from '#ui/layout/use-size.ts';
import styles from './design-box.module.css';

export const design = { width: 678, height: 466 };

interface DesignBoxProps {
  readonly testId: string;
  /** Fills the room and cuts off what is too much; else it is shrunk to fit, and never grows. */
  readonly covers?: boolean;
  readonly color?: string | undefined;
  readonly children: ReactNode;
}

/** For faces whose parts have fixed places: all of it is as large as there is room for. */
export function DesignBox({ testId, covers = false, color, children }: DesignBoxProps) {
  const [ref, room] = useSize<HTMLDivElement>();
  const shares = room && [room.width / design.width, room.height / design.height];
  const scale = shares && (covers ? Math.max(...shares) : Math.min(1, ...shares));
  return (
    <div ref={ref} className={styles.room} data-testid={testId}>
      {scale !== undefined && (
        <div className={styles.design} dir="ltr" style={{ ...design, color, scale: `${scale}` }}>
          {children}
        </div>
      )}
    </div>
  );
}
