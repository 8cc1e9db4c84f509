/*
 * Lays a header and the content below it on a sheet whose size follows the window. The surrounding
 * frame decides the lower edge and the grabber: a floating sheet takes its bottom gap as given and
 * shows no grabber.
 */
import type { CSSProperties, ReactNode } from 'react';
import { bottomInsetGap } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useSheetFrame } from '#ui/sheets/sheet-frame.tsx';
import styles from './picker-sheet.module.css';

interface PickerSheetProps {
  readonly header: ReactNode;
  /** As shares of the screen's height. */
  readonly maxHeight?: number;
  readonly height?: number | undefined;
  readonly bottomGap: number;
  readonly children: ReactNode;
}

/** The ground of a sheet in which something is searched and chosen. */
export function PickerSheet(props: PickerSheetProps) {
  const { header, maxHeight = 1, height, bottomGap, children } = props;
  const window = useWindowData();
  const isFloating = useSheetFrame()?.floating ?? false;
  // Without a height the block size stays undefined, so the content decides, up to the maximum. In
  // a window 800 high a share of 0.82 gives 656.
  const style: CSSProperties = {
    maxBlockSize: window.size.height * maxHeight,
    blockSize: height && window.size.height * height,
    paddingBlockEnd: isFloating ? bottomGap : bottomInsetGap(window, bottomGap),
  };
  return (
    <div className={styles.sheet} data-floating={isFloating || undefined} style={style}>
      {!isFloating && <div className={styles.grabber} />}
      <div className={styles.header}>{header}</div>
      {children}
    </div>
  );
}
