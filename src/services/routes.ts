import { type ComponentType, createElement } from 'react';
import { openWhenLoaded } from '#ui/pages/open-when-loaded.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';

/**
 * Every page that can be opened by name, with its arguments; `app/pages.ts` says where it is. A
 * page takes its arguments as props.
 */
// biome-ignore lint/suspicious/noEmptyInterface: pages join as they are built
export interface RouteTable {}

export type RouteName = keyof RouteTable;

export interface RoutePage<Args> {
  readonly screen: ScreenId;
  readonly load: () => Promise<{ readonly default: ComponentType<Args> }>;
}

export type RoutePages = { readonly [Name in RouteName]: RoutePage<RouteTable[Name]> };

let pages: Partial<RoutePages> = {};

/** The app says here where its pages are. */
export function setRoutePages(known: Partial<RoutePages>): void {
  pages = known;
}

/** Opens a page over the present one, as soon as its files are there. */
export function openRoute<Name extends RouteName>(name: Name, args: RouteTable[Name]): void {
  const page = pages[name] as RoutePage<object> | undefined;
  if (!page) throw new Error(`No page stands behind the route "${name}"`);
  void openWhenLoaded(name, page.load, ({ default: Page }) => {
    void pushAppPage(createElement(Page, args), { screen: page.screen, name });
  });
}
