/*
 * Places the main tab bar, as a dock along the bottom or as a rail, and decides when it hides,
 * shrinks or lifts the toasts. Layout and window data give the place; the shell's values and the
 * scroll of the current page give the state. The home page follows other rules than the rest: the
 * shell says when its bar collapses or hides, and it never lifts the toasts.
 */
import { type CSSProperties, useEffect } from 'react';
import type { TabName } from '#services/tabs.ts';
import { useServices } from '#services/use-services.ts';
import {
  bottomSafeGap,
  type DeviceLayout,
  freeAreasAvoidingDisplayFeatures,
  isHalfOpenLandscape,
  isRailOnRight,
  navigationStyleOf,
  pageBottomReserve,
  widthOf,
} from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import { useValue } from '#ui/use-value.ts';
import { railPlace } from './rail-companion.tsx';
import styles from './shell-dock.module.css';
import { ShellTabBar } from './tab-bar.tsx';
import { useDockScroll } from './use-dock-scroll.ts';

const widestDock = 480;
const dockHeight = 104;

/**
 * On a half-open screen the bar is placed within the free area, otherwise within the whole window.
 */
function dockPlace(layout: DeviceLayout, avoidsFold: boolean): CSSProperties {
  const { size, padding } = layout;
  const area = avoidsFold
    ? freeAreasAvoidingDisplayFeatures(layout)
    : { left: 0, top: 0, right: size.width, bottom: size.height };
  // The style's bottom counts from the window's lower edge: in a window 800 high whose free area
  // ends at 390, it is 800 - 390 + 8 = 418, eight pixels above the end of that area.
  const bottom = avoidsFold ? size.height - area.bottom + 8 : bottomSafeGap(padding.bottom);
  // The spread comes first, so this bottom replaces the one from railPlace.
  if (navigationStyleOf(layout) === 'rail') return { ...railPlace(layout), bottom };
  // An area 600 wide gives a dock of 480 with 60 free on each side; one of 360 is filled from edge
  // to edge.
  const width = Math.min(widestDock, widthOf(area));
  return { left: area.left + (widthOf(area) - width) / 2, bottom, width, height: dockHeight };
}

/** The tab bar in its place. It goes away while one types, and where the home page wants it to. */
export function ShellDock({ current }: { readonly current: TabName }) {
  const { shell } = useServices();
  const layout = useDeviceLayout();
  const { isKeyboardVisible } = useWindowData();
  const badges = useValue(shell.tabBadges);
  const isBarHidden = useValue(shell.bottomBarHidden);
  const isCollapsedOnHome = useValue(shell.dockCollapsedOnHome);
  const { collapsed, moreBelow } = useDockScroll(shell, current);

  const isHome = current === 'home';
  const isHalfOpen = isHome && isHalfOpenLandscape(layout);
  const isUnderPage = isHome && isBarHidden;
  // A hidden bar stays mounted but turns inert, so neither taps nor the keyboard's focus reach it.
  // The home page's own wish is also marked apart, as data-under-page.
  const isHidden = isKeyboardVisible || isHalfOpen || isUnderPage;
  const isRail = navigationStyleOf(layout) === 'rail';
  const railSide = isRailOnRight(layout) ? 'right' : 'left';

  const { onTop } = useMotionSettings();
  const toastBottom = pageBottomReserve(layout.padding.bottom, 'horizontal');
  // The home page has a place for toasts of its own.
  const isInWay = onTop && !isHidden && !isRail && !isHome;
  // What liftToasts returns is the cleanup, which React runs when the bar is no longer in the way,
  // when the height changes, or when the dock goes.
  useEffect(() => {
    if (isInWay) return liftToasts(toastBottom);
  }, [isInWay, toastBottom]);

  return (
    <div
      className={styles.dock}
      style={dockPlace(layout, isHalfOpen)}
      data-toward={isRail ? railSide : 'bottom'}
      data-hidden={isHidden || undefined}
      data-under-page={isUnderPage || undefined}
      inert={isHidden}
      data-testid="shell-dock"
    >
      <ShellTabBar
        axis={isRail ? 'vertical' : 'horizontal'}
        railSide={railSide}
        selected={current}
        onSelect={(tab) => shell.selectTab(tab)}
        badges={badges}
        collapsed={isHome ? isCollapsedOnHome : collapsed}
        raised={!isHome && moreBelow}
      />
    </div>
  );
}
