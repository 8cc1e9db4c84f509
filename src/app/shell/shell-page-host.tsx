/*
 * Puts the main pages, the fade at their top and the dock together, with the standby desk over
 * them. The current tab comes from the shell and is handed to the pages and the dock, so both
 * change together. While something covers the shell, these parts are inert and their activity is
 * off, yet they stay mounted and keep their state.
 */
import { useServices } from '#services/use-services.ts';
import { classNames } from '#ui/controls/class-names.ts';
import {
  dockRailTop,
  isRailOnRight,
  navigationStyleOf,
  railWidth,
} from '#ui/layout/device-layout.ts';
import fadeStyles from '#ui/layout/top-fade.module.css';
import { DeviceLayoutScope, useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { ActivityScope } from '#ui/motion/activity.tsx';
import { useValue } from '#ui/use-value.ts';
import type { Tab } from '../tabs/tabs.ts';
import { DeskOver } from './desk-over.tsx';
import { KeyboardInsetsOwner } from './keyboard-insets-owner.tsx';
import styles from './shell.module.css';
import { ShellDock } from './shell-dock.tsx';
import { TabPages } from './tab-pages.tsx';

/** The four main pages and the way between them. */
export function ShellPageHost({ tabs }: { readonly tabs: readonly Tab[] }) {
  // The owner has to be outside Shell, because the pages, the fade and the dock read the window
  // data that it passes on.
  return (
    <KeyboardInsetsOwner>
      <Shell tabs={tabs} />
    </KeyboardInsetsOwner>
  );
}

function Shell({ tabs }: { readonly tabs: readonly Tab[] }) {
  const { shell } = useServices();
  const current = useValue(shell.currentTab);
  const isCovered = useValue(shell.isCovered);
  // The desk lies outside the inert part, so it can still be used while the pages are covered.
  return (
    <DeviceLayoutScope value={useDeviceLayout()}>
      <div className={styles.shell}>
        <div className={styles.uncovered} inert={isCovered}>
          <ActivityScope active={!isCovered}>
            <TabPages tabs={tabs} current={current} />
            <TopFade shown={current !== 'home'} />
            <ShellDock current={current} />
          </ActivityScope>
        </div>
        <DeskOver />
      </div>
    </DeviceLayoutScope>
  );
}

/** Lets a page that scrolls vanish under the status bar, or above a rail that begins lower. */
function TopFade({ shown }: { readonly shown: boolean }) {
  const layout = useDeviceLayout();
  const { padding } = useWindowData();
  const railTop = dockRailTop(layout);
  // Only a rail that begins below the top padding leaves a strip above it to fade; one that begins
  // right at the padding gets the fade across the whole width.
  const isBesideRail = navigationStyleOf(layout) === 'rail' && railTop > layout.padding.top;
  // Across the whole width, a top padding of 44 gives 44 + 6 + 16 = 66, and one of 0 counts as 20
  // and gives 42.
  const place = isBesideRail
    ? { height: railTop, width: railWidth(layout), [isRailOnRight(layout) ? 'right' : 'left']: 0 }
    : { height: Math.max(padding.top, 20) + 6 + 16, left: 0, right: 0 };
  return (
    <div
      className={classNames(fadeStyles.fade, styles.topFade)}
      style={place}
      data-side={isBesideRail ? (isRailOnRight(layout) ? 'right' : 'left') : undefined}
      data-shown={shown || undefined}
      data-testid="shell-top-fade"
    />
  );
}
