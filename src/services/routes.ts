import { type ComponentType, createElement } from 'react';
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { loadPart, loadPartAgain } from '#platform/load-part.ts';
import { afterStart } from '#platform/spare-time.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { appLayers, type FrameProps, type Layer, type LayerStack } from '#ui/pages/layer-stack.ts';
import { openWhenLoaded } from '#ui/pages/open-when-loaded.ts';
import { PageFiles, type PageFilesProps } from '#ui/pages/page-files.tsx';
import { AppPageRoute } from '#ui/pages/page-routes.tsx';
import type { ScreenId } from '#ui/pages/screen-id.ts';
import type { AtlasArgs, HexagramArgs, NatalEntryArgs, TermArgs } from './atlas-args.ts';
import type { ClassicsDrawerArgs, ClassicsShelfArgs, ReaderArgs } from './classics-args.ts';
import type { DayArgs } from './day-args.ts';
import type { KnowledgeArgs } from './knowledge-args.ts';
import type { LegalDocumentArgs } from './legal-args.ts';
import type { NatalEditArgs } from './natal-edit-args.ts';
import type { NatalSheetArgs } from './natal-sheet-args.ts';
import type { ShareItem } from './sharing/share-item.ts';
import type { SignInArgs } from './sign-in-args.ts';
import type { SignPaperArgs } from './sign-paper-args.ts';
import type { SignViewerArgs } from './sign-viewer-args.ts';
import type { WallpaperPreviewArgs } from './wallpaper-args.ts';

/** What a page takes as its props, and what it may be closed with. */
interface Route<Args extends object = object, Answer = never> {
  readonly args: Args;
  readonly answer: Answer;
}

/** Every page that can be opened by name, room by room; `app/pages.ts` says where it is. */
export interface RouteTable {
  // reading
  readonly signViewer: Route<SignViewerArgs>;
  readonly sharePanel: Route<{ readonly item: ShareItem }>;

  // atlas
  readonly atlas: Route<AtlasArgs>;
  readonly atlasHexagram: Route<HexagramArgs>;
  readonly atlasTerm: Route<TermArgs>;
  readonly atlasNatal: Route<NatalEntryArgs>;

  // almanac
  readonly day: Route<DayArgs>;

  // confidant
  readonly signPaper: Route<SignPaperArgs>;

  // natal
  readonly natal: Route;
  /** Answers true when a birth was saved. */
  readonly natalSheet: Route<NatalSheetArgs, true>;
  readonly natalEdit: Route<NatalEditArgs>;

  // classics
  readonly kb: Route<KnowledgeArgs>;
  readonly classicsShelf: Route<ClassicsShelfArgs>;
  readonly classicsReader: Route<ReaderArgs>;
  readonly classicsDrawer: Route<ClassicsDrawerArgs>;

  // me
  readonly settings: Route;
  readonly signIn: Route<SignInArgs>;
  readonly account: Route;
  readonly legal: Route<LegalDocumentArgs>;
  /** The introduction once more. */
  readonly onboarding: Route;
  readonly notes: Route;
  readonly photoWall: Route;
  readonly meAsks: Route;
  readonly challenge: Route<TermChallenge>;
  readonly sealCalendar: Route;

  // faces
  readonly wallpaperGallery: Route;
  readonly wallpaperPreview: Route<WallpaperPreviewArgs>;
  readonly standby: Route;

  // notify
  readonly releaseNotes: Route;
  readonly inbox: Route;
  /** Answers true when something was written, sent or to be sent. */
  readonly feedback: Route<object, true>;
  readonly notifications: Route;
}

export type RouteName = keyof RouteTable;
export type RouteArgs<Name extends RouteName> = RouteTable[Name]['args'];
export type RouteAnswer<Name extends RouteName> = RouteTable[Name]['answer'];

interface PageFile<Args> {
  readonly default: ComponentType<Args>;
  /** For a page that comes in its own way, over the page that opened it; else like any other. */
  readonly frameFor?: (args: Args) => ComponentType<FrameProps> | undefined;
}

export interface RoutePage<Args> {
  readonly screen: ScreenId;
  /** Leaves no room for the rail beside it. */
  readonly fillsScreen?: boolean;
  /** The makers aren't told what is read from there on. */
  readonly isPersonal?: boolean;
  readonly load: () => Promise<PageFile<Args>>;
}

export type RoutePages = { readonly [Name in RouteName]: RoutePage<RouteArgs<Name>> };

/** A page with what it is opened with. */
export type OpenedPage = {
  readonly [Name in RouteName]: { readonly name: Name; readonly args: RouteArgs<Name> };
}[RouteName];

let pages: Partial<RoutePages> = {};
let startAnewAt: (page: OpenedPage) => void = () => {};

/** The app says here where its pages are, and how to start anew for one that can't come otherwise. */
export function setRoutePages(
  known: Partial<RoutePages>,
  startAnew: typeof startAnewAt = () => {},
): void {
  pages = known;
  startAnewAt = startAnew;
}

function pageBehind<Name extends RouteName>(name: Name): RoutePage<object> {
  const page = pages[name] as unknown as RoutePage<object> | undefined;
  if (!page) throw new Error(`No page stands behind the route "${name}"`);
  return page;
}

/** Fetches a page's files before they are asked for; what fails here is tried again then. */
export function prepareRoute(name: RouteName): void {
  if (pages[name]) loadPart(pageBehind(name).load).catch(() => {});
}

/** The same for a page that is only within reach: the first screen goes before it. */
export const prepareRouteLater = (name: RouteName): void => afterStart(() => prepareRoute(name));

interface OpenOptions {
  /** Where it opens: `useLayers()` keeps it in the pane around the opener. Else over the app. */
  readonly layers?: LayerStack;
  /** An open page whose place it takes: Back then skips that one and what lies over it. */
  readonly replaces?: Layer | undefined;
  /** The makers aren't told what opens, since somebody cast it, say; nor what opens from there. */
  readonly isPersonal?: boolean | undefined;
}

/**
 * Opens a page over the present one, as soon as its files are there. Completes with what the page
 * was closed with, or with nothing when it was dismissed or couldn't be opened.
 */
export function openRoute<Name extends RouteName>(
  name: Name,
  args: RouteArgs<Name>,
  { layers = appLayers, replaces, isPersonal }: OpenOptions = {},
): Promise<RouteAnswer<Name> | undefined> {
  const { screen, fillsScreen, load, ...page } = pageBehind(name);
  let isAgain = false;
  const loadPage = () => {
    if (isAgain) return loadPartAgain(load, () => startAnewAt({ name, args } as OpenedPage));
    isAgain = true;
    return loadPart(load);
  };
  return openWhenLoaded(name, loadPage, ({ default: Page, frameFor }) => {
    const content = createElement(Page, args);
    const frame = frameFor?.(args);
    const look = frame ? { frame, catchable: true } : { frame: AppPageRoute, opaque: true };
    const place = { fillsScreen, replaces, isPersonal: isPersonal || page.isPersonal };
    const options = { screen, name, ...place, content, ...look };
    return layers.open<RouteAnswer<Name>>(options).result;
  });
}

/** The pages that are opened with nothing. */
export type PlainRouteName = {
  readonly [Name in RouteName]: object extends RouteArgs<Name> ? Name : never;
}[RouteName];

/** For a page that stands in another's pane from the start, instead of opening over it. */
export function RouteView({ name }: { readonly name: PlainRouteName }) {
  const load = pageBehind(name).load as PageFilesProps['load'];
  return createElement(PageFiles, { name, load, startAnew: () => startAnewAt({ name, args: {} }) });
}

/** Inside a page of that name: closes it with its answer. */
export function useAnswer<Name extends RouteName>(): (answer: RouteAnswer<Name>) => void {
  const layer = useLayer();
  return (answer) => layer?.close(answer);
}
