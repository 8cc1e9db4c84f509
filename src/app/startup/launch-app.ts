import type { ReactNode } from 'react';
import { loadPart } from '#platform/load-part.ts';
import type { Platform } from '#platform/platform.ts';
import { chooseLanguageHandedOver } from '#services/choose-language.ts';
import { prepareRouteLater, setRoutePages } from '#services/routes.ts';
import type { TabName } from '#services/tabs.ts';
import { followIntroduction, loadIntroduction } from '../first-run/follow-introduction.ts';
import { followLetters } from '../follow-letters.ts';
import { followLifecycle } from '../follow-lifecycle.ts';
import { tellNews } from '../follow-news.ts';
import { followTrouble } from '../follow-trouble.ts';
import { followUserProperties } from '../follow-user-properties.ts';
import { followLinks } from '../links/follow-links.ts';
import { returnToPlace, startAnewAt } from '../links/start-anew-at.tsx';
import { keepOffline } from '../offline/keep-offline.ts';
import { pages } from '../pages.ts';
import { lockOrientation } from '../shell/orientation-lock.ts';
import { tabs } from '../tabs/tabs.ts';
import { Launch } from './launch.ts';
import type { StartupProgress } from './startup-progress.ts';
import { type StartedApp, startApp } from './startup-steps.tsx';

/** Starts the app, and gives its services and its view. */
export async function launchApp(
  platform: Platform,
  progress: StartupProgress,
): Promise<StartedApp> {
  setRoutePages(pages, (page) => void startAnewAt(page, platform));
  // A cast is not to wait for the page that shows it, so this comes before all else.
  prepareRouteLater('signViewer');
  const standIns = __CATALOGUE__ ? await (await import('./stand-ins.ts')).standIns(platform) : {};
  const launch = new Launch({
    platform,
    zone: __SERVICE_ZONE__,
    progress,
    firstPage: haveTab('home'),
    ...standIns,
  });
  return startApp(launch);
}

/** The page itself says it if its files don't come. */
const haveTab = (wanted: TabName) =>
  loadPart(tabs.find(({ name }) => name === wanted)!.load).catch(() => {});

/** Starts the app to be used, and gives what to show. */
export async function openApp(platform: Platform, progress: StartupProgress): Promise<ReactNode> {
  const { database, links, services, view } = await launchApp(platform, progress);
  // Another tab may have asked for the app meanwhile: then nothing begins here any more.
  await platform.soleUse.wait();
  followLifecycle(services);
  followUserProperties(services);
  followTrouble(services);
  followLetters(services);
  followIntroduction(services);
  followLinks(links, services);
  returnToPlace(services.shell);
  chooseLanguageHandedOver(services);
  void tellNews(services);
  lockOrientation(platform.turning);
  keepOffline(platform, database).catch(() => {});
  if (services.shell.isIntroducing.value) await loadPart(loadIntroduction).catch(() => {});
  else await haveTab(services.shell.currentTab.value);
  return view;
}
