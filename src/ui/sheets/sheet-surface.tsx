/*
 * Lays a sheet's content on its surface and opens such a sheet as a route. showPanelSheet wraps
 * the content in a SheetSurface and hands it to pushSheetRoute with a fixed look, and its promise
 * settles with that route's result. Once on screen, the surface asks the surrounding frame whether
 * the sheet floats, and draws its paddings and grabber to match.
 */
import type { CSSProperties, ReactNode } from 'react';
import { classNames } from '../controls/class-names.ts';
import { isWideLayout } from '../layout/device-layout.ts';
import { bottomInsetGap, useDeviceLayout } from '../layout/use-device-layout.tsx';
import { useWindowData } from '../layout/window-data.tsx';
import type { ScreenId } from '../pages/screen-id.ts';
import type { Skin } from '../skin/skins.ts';
import { useSheetFrame } from './sheet-frame.tsx';
import { pushSheetRoute } from './sheet-route.tsx';
import styles from './sheet-surface.module.css';

interface SheetSurfaceProps {
  readonly scrollable?: boolean;
  readonly horizontalPadding?: number;
  /** What stays in sight above and below the content while that scrolls. */
  readonly head?: ReactNode;
  readonly foot?: ReactNode;
  readonly children: ReactNode;
}

/** The paper that a sheet's content lies on, with a grabber where it can be pulled. */
export function SheetSurface({
  scrollable = true,
  horizontalPadding = 24,
  head,
  foot,
  children,
}: SheetSurfaceProps) {
  const frame = useSheetFrame();
  const layout = useDeviceLayout();
  const window = useWindowData();
  // The frame's answer wins, even when it is false. The width of the layout decides only where no
  // frame gives one.
  const floating = frame?.floating ?? isWideLayout(layout);
  const paddingTop = floating ? 24 : 14;
  const paddingBottom = floating ? 24 : bottomInsetGap(window);
  // The cap of 88 percent leaves part of the page in view: a window 800 high allows 704. The cast
  // is needed because CSSProperties knows no custom properties such as --side.
  const style = {
    '--side': `${horizontalPadding}px`,
    padding: `${paddingTop}px ${horizontalPadding}px ${paddingBottom}px`,
    maxHeight: window.size.height * 0.88,
  } as CSSProperties;
  return (
    <div className={styles.surface} style={style} data-testid="ask-sheet">
      {!floating && <div className={styles.grabber} data-testid="ask-sheet-grabber" />}
      {head}
      <div className={classNames(styles.content, styles.bleeding, scrollable && styles.scrolling)}>
        {children}
      </div>
      {foot}
    </div>
  );
}

export interface PanelSheetOptions {
  readonly screen: ScreenId;
  readonly skin?: Skin;
  readonly scrollable?: boolean;
}

/** A sheet of paper over the page. */
export function showPanelSheet<Result>(
  content: ReactNode,
  { screen, skin, scrollable }: PanelSheetOptions,
): Promise<Result | undefined> {
  // An undefined scrollable falls back to the surface's default, so panel sheets scroll unless
  // told not to.
  return pushSheetRoute<Result>(<SheetSurface scrollable={scrollable}>{content}</SheetSurface>, {
    screen,
    skin,
    surface: 'paper',
    tall: true,
    barrier: 0x8c060609,
  });
}
