/*
 * Lays the main pages over one another and builds them one after the other, so that the first page
 * doesn't wait for the rest. useBuiltTabs holds the names of the built pages; TabPages keeps a
 * gate for each tab and leaves it empty until its name is in that set. No name is taken out again,
 * so a page stays mounted, with its state, while another is chosen. When an unbuilt page is
 * chosen, the effect drops the build it was waiting for and hands over to buildAtOnce.
 */
import { type ReactNode, startTransition, useEffect, useMemo, useState } from 'react';
import { loadPart } from '#platform/load-part.ts';
import { afterStart } from '#platform/spare-time.ts';
import { afterKeptSigns, keptSignsComputed } from '#services/kept-signs.ts';
import type { AppServices } from '#services/services.ts';
import { TabScope } from '#services/tab-page.tsx';
import type { TabName } from '#services/tabs.ts';
import { useServices } from '#services/use-services.ts';
import { bodyRect, navigationStyleOf, pageBottomReserve } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData, type WindowData, WindowScope } from '#ui/layout/window-data.tsx';
import { ActivityScope } from '#ui/motion/activity.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { FailureBoundary } from '#ui/pages/failure-boundary.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { TabContent } from '../tabs/tab-content.tsx';
import type { Tab } from '../tabs/tabs.ts';
import { bodyWindow } from './body-window.ts';
import styles from './shell.module.css';

interface TabPagesProps {
  readonly tabs: readonly Tab[];
  readonly current: TabName;
}

/** All main pages over one another. A later one fades in over the earlier, and away from them. */
export function TabPages({ tabs, current }: TabPagesProps) {
  const layout = useDeviceLayout();
  const window = useWindowData();
  const built = useBuiltTabs(tabs, current);
  const { left, right } = bodyRect(layout);

  // The home page gets the body's window as it is; the others get at least the reserve at the
  // bottom. With a body padding of 20 and a reserve of 90 they get 90. While the keyboard is up
  // the reserve counts as 0, and the 20 stay.
  const [homeWindow, otherWindow] = useMemo(() => {
    const body = bodyWindow(window, layout);
    const axis = navigationStyleOf(layout) === 'rail' ? 'vertical' : 'horizontal';
    const reserve = window.keyboardHeight > 0 ? 0 : pageBottomReserve(layout.padding.bottom, axis);
    const bottom = Math.max(body.padding.bottom, reserve);
    return [body, { ...body, padding: { ...body.padding, bottom } }];
  }, [window, layout]);

  // A name that isn't among the tabs gives -1, and then each page is 'after' and inert.
  const currentPlace = tabs.findIndex(({ name }) => name === current);
  return (
    <main className={styles.pages} style={{ left, right: layout.size.width - right }}>
      {tabs.map((tab, place) => (
        <TabFadeGate
          key={tab.name}
          place={place === currentPlace ? 'current' : place < currentPlace ? 'before' : 'after'}
        >
          {built.has(tab.name) && (
            <TabPage tab={tab} window={tab.name === 'home' ? homeWindow : otherWindow} />
          )}
        </TabFadeGate>
      ))}
    </main>
  );
}

interface TabFadeGateProps {
  readonly place: 'before' | 'current' | 'after';
  readonly children: ReactNode;
}

/** Only the chosen page is seen, read out and reached by touch or key; the others rest. */
function TabFadeGate({ place, children }: TabFadeGateProps) {
  const active = place === 'current';
  return (
    <div className={styles.page} data-place={place} inert={!active}>
      <ActivityScope active={active}>{children}</ActivityScope>
    </div>
  );
}

function TabPage({ tab, window }: { readonly tab: Tab; readonly window: WindowData }) {
  return (
    <TabScope value={tab.name}>
      <WindowScope window={window}>
        <ScreenFrame screen={tab.screen}>
          <FailureBoundary screen={tab.screen}>
            <TabContent tab={tab} />
          </FailureBoundary>
        </ScreenFrame>
      </WindowScope>
    </TabScope>
  );
}

/** The pages that stand: the one that is looked at and then, while nobody waits, the others. */
function useBuiltTabs(tabs: readonly Tab[], current: TabName): ReadonlySet<TabName> {
  const services = useServices();
  // Only the first render reads this start value; a page chosen later gets in through the effect.
  const [built, setBuilt] = useState<ReadonlySet<TabName>>(new Set([current]));
  const missing = tabs.filter(({ name }) => !built.has(name));
  const awaited = missing.find(({ name }) => name === current);
  // The chosen page goes first, then those that don't show all signs, since the others also have
  // to wait for the kept signs.
  const next = awaited ?? missing.find(({ showsAllSigns }) => !showsAllSigns) ?? missing[0];
  // With nothing missing both are undefined and this is true, so the effect has to test next
  // first.
  const isAwaited = next === awaited;

  useEffect(() => {
    if (!next) return;
    // Adds to the latest set, not to the one of this render. As a transition, the rendering can
    // give way to a tap.
    const build = () =>
      startTransition(() => setBuilt((before) => new Set([...before, next.name])));
    if (isAwaited) return buildAtOnce(next, services, build);
    let stopWaiting = () => {};
    // A promise can't be called off, so this flag stops what clearTimeout and stopWaiting no
    // longer reach.
    let isWanted = true;
    const buildLater = () => {
      if (!isWanted) return;
      if (next.showsAllSigns) stopWaiting = afterKeptSigns(services, build);
      else build();
    };
    const load = () => {
      // Whoever taps before a page is built has at least not to wait for its files.
      for (const tab of tabs) void loadPart(tab.load);
      // A failed load builds the page too. Each build changes next, which runs the effect again
      // for the following page after another rest.
      void loadPart(next.load).then(buildLater, buildLater);
    };
    const timer = setTimeout(() => afterStart(load), restMs);
    return () => {
      isWanted = false;
      clearTimeout(timer);
      stopWaiting();
    };
  }, [next, isAwaited, tabs, services]);
  return built;
}

/** Somebody has tapped already: that shows first, and then the page comes as soon as it can. */
function buildAtOnce(tab: Tab, services: AppServices, build: () => void): () => void {
  let isWanted = true;
  const begin = async () => {
    // The choice may change during this wait, so isWanted is read only after it.
    if (tab.showsAllSigns) await keptSignsComputed(services);
    if (isWanted) build();
  };
  const stopWaiting = afterNextFrame(() => void begin());
  return () => {
    isWanted = false;
    stopWaiting();
  };
}

const restMs = 400;
