/**
 * Every page that can be opened by name, with its arguments; `app/pages.ts` says where it is. A
 * page takes its arguments as props.
 */
// biome-ignore lint/suspicious/noEmptyInterface: pages join as they are built
export interface RouteTable {}

export type RouteName = keyof RouteTable;

export type RouteOpener = <Name extends RouteName>(name: Name, args: RouteTable[Name]) => void;

let opener: RouteOpener | undefined;

/** The shell says here how it opens pages. */
export function setRouteOpener(open: RouteOpener | undefined): void {
  opener = open;
}

export const openRoute: RouteOpener = (name, args) => opener?.(name, args);
