import { type CSSProperties, type ReactNode, useLayoutEffect, useState } from 'react';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout, useIsTabletopPosture } from '#ui/layout/use-device-layout.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import styles from './figure-split.module.css';

interface FigureSplitProps {
  /** Above the figure; none where it belongs to the text. */
  readonly header: ReactNode;
  /** Drawn for the side of a square. */
  readonly figure: (side: number) => ReactNode;
  /** What there is to read; `--level` says where it begins. */
  readonly children: ReactNode;
}

/**
 * A figure and its text beside each other, beginning at one height, or on either side of a fold that
 * lies across.
 */
export function FigureSplit({ header, figure, children }: FigureSplitProps) {
  const [level, setLevel] = useState<number>();
  const isTabletop = useIsTabletopPosture();
  // There the text needs all the height.
  const isLow = isShortWindow(useDeviceLayout());
  const isLevel = level !== undefined && !isTabletop && !isLow;
  return (
    <div
      className={styles.whole}
      style={isLevel ? ({ '--level': `${level}px` } as CSSProperties) : undefined}
    >
      <AdaptiveSplit
        kind="object"
        first={<FigurePane header={header} figure={figure} onLevel={setLevel} />}
        second={children}
      />
    </div>
  );
}

interface FigurePaneProps extends Pick<FigureSplitProps, 'header' | 'figure'> {
  /** Told how far below the window's upper edge the figure begins. */
  readonly onLevel: (level: number) => void;
}

/** Header and figure as one group in the middle. */
function FigurePane({ header, figure, onLevel }: FigurePaneProps) {
  const [pane, room] = useSize<HTMLDivElement>();
  const [head, { height: above } = { height: 0 }] = useSize<HTMLDivElement>();
  const gap = isShortWindow(useDeviceLayout()) ? 4 : 24;
  const top = header ? above + gap : 0;
  const side = room && Math.max(0, Math.min(room.width - 32, room.height - top - 16));
  const level = room && side !== undefined ? (room.height + top - side) / 2 : 0;
  useLayoutEffect(() => onLevel(level), [level, onLevel]);
  return (
    <div className={styles.pane}>
      <div ref={pane} className={styles.group} style={{ gap }}>
        {header && <div ref={head}>{header}</div>}
        {side !== undefined && <div className={styles.figure}>{figure(side)}</div>}
      </div>
    </div>
  );
}
