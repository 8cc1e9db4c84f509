import { type ComponentType, createElement } from 'react';
import { appLayers, type FrameProps } from '#ui/pages/layer-stack.ts';
import { openWhenLoaded } from '#ui/pages/open-when-loaded.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import type { SignViewerArgs } from './sign-viewer-args.ts';

/**
 * Every page that can be opened by name, with its arguments; `app/pages.ts` says where it is. A
 * page takes its arguments as props.
 */
export interface RouteTable {
  readonly signViewer: SignViewerArgs;
}

export type RouteName = keyof RouteTable;

interface PageFile<Args> {
  readonly default: ComponentType<Args>;
  /** For a page that comes in its own way, over the page that opened it. */
  readonly Frame?: ComponentType<FrameProps>;
}

export interface RoutePage<Args> {
  readonly screen: ScreenId;
  readonly load: () => Promise<PageFile<Args>>;
}

export type RoutePages = { readonly [Name in RouteName]: RoutePage<RouteTable[Name]> };

let pages: Partial<RoutePages> = {};

/** The app says here where its pages are. */
export function setRoutePages(known: Partial<RoutePages>): void {
  pages = known;
}

function pageBehind<Name extends RouteName>(name: Name): RoutePage<object> {
  const page = pages[name] as unknown as RoutePage<object> | undefined;
  if (!page) throw new Error(`No page stands behind the route "${name}"`);
  return page;
}

/** Fetches a page's files before they are asked for; what fails here is tried again then. */
export function prepareRoute(name: RouteName): void {
  pages[name]?.load().catch(() => {});
}

/**
 * Opens a page over the present one, as soon as its files are there; completes once it is closed,
 * or when it couldn't be opened.
 */
export async function openRoute<Name extends RouteName>(
  name: Name,
  args: RouteTable[Name],
): Promise<void> {
  const { load, screen } = pageBehind(name);
  let closed: Promise<unknown> | undefined;
  await openWhenLoaded(name, load, ({ default: Page, Frame }) => {
    const content = createElement(Page, args);
    closed = Frame
      ? appLayers.open({ screen, name, content, frame: Frame, catchable: true }).result
      : pushAppPage(content, { screen, name });
  });
  await closed;
}
