/*
 * Translates both ways between links and places in the app: `openLinkTarget` turns a link into a
 * tab and perhaps a page over it, `addressOfPage` turns an opened page back into a link. Each
 * direction has its own table, and the two must agree. Terms count from 1 in links and from 0 in
 * page arguments, so one table subtracts what the other adds.
 */
import { gregorianDateText } from '#calendar/gregorian.ts';
import { challengeForTermLink } from '#days/term-challenge.ts';
import type { DeepLink, DeepLinkKind } from '#services/deep-link.ts';
import { type OpenedPage, openRoute, type RouteArgs, type RouteName } from '#services/routes.ts';
import type { AppServices } from '#services/services.ts';
import type { TabName } from '#services/tabs.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import type { Words } from '#ui/sheets/toast.ts';

type LinkOf<Kind extends DeepLinkKind> = Extract<DeepLink, { readonly kind: Kind }>;

/**
 * Mapped over every kind, so a new kind of link does not compile until it has a tab here.
 */
type LinkTargets = {
  readonly [Kind in DeepLinkKind]: {
    readonly tab: TabName;
    /** Opens what lies over the main page; a page takes the rest with `useArrivingLink`. */
    readonly open?: (link: LinkOf<Kind>, nowMs: number) => void;
  };
};

const targets: LinkTargets = {
  dial: { tab: 'home' },
  study: { tab: 'hall' },
  solarTerm: {
    tab: 'hall',
    // Number 1 in a link is term 0 for the page; `section` is left out altogether when there is no
    // anchor.
    open: ({ number, anchor }) =>
      void openRoute('atlasTerm', { term: number - 1, ...(anchor && { section: anchor }) }),
  },
  hexagram: {
    tab: 'hall',
    open: ({ number, isPersonal }) => void openRoute('atlasHexagram', { number }, { isPersonal }),
  },
  challenge: {
    tab: 'me',
    open({ number }, nowMs) {
      // If there is no challenge for the number, the link still leads to the tab.
      const challenge = challengeForTermLink(number, nowMs);
      if (challenge) void openRoute('challenge', challenge);
    },
  },
  birth: { tab: 'me', open: () => void openRoute('natalEdit', { editExisting: true }) },
  sign: { tab: 'shelf' },
  classic: {
    tab: 'hall',
    open({ anchor, isPersonal }) {
      const backLabel: Words = (text) => text('libraryTitle');
      void openRoute('classicsReader', { anchor, backLabel }, { isPersonal });
    },
  },
  inbox: { tab: 'me', open: () => void openRoute('inbox', {}) },
  day: {
    tab: 'me',
    open: ({ date }) => void openRoute('day', { date, backLabel: (text) => text('meTab') }),
  },
};

/** Leads to the place that a link names, away from whatever is open. */
export function openLinkTarget(
  link: DeepLink,
  { shell, platform }: Pick<AppServices, 'shell' | 'platform'>,
): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  appLayers.closeAll();
  // TypeScript cannot tie the entry to the link's own kind, so `dial` stands for whichever it is.
  // This holds because the same link picks the entry and is then handed to it.
  const { tab, open } = targets[link.kind] as LinkTargets['dial'];
  // Set before the tab changes, so a page that comes up with the tab finds its link waiting.
  shell.arrival.value = { tab, link };
  shell.goToTab(tab);
  // Waits a frame, so the page opens over the new tab after the old layers were told to close.
  if (open) afterNextFrame(() => open(link as LinkOf<'dial'>, platform.clock.now()));
}

type PageAddresses = {
  readonly [Name in RouteName]?: (args: RouteArgs<Name>) => string | undefined;
};

/**
 * Partial on purpose of its type: a page without an entry has no address, and an entry may also
 * give `undefined`, as for a birth that is not being edited.
 */
const addresses: PageAddresses = {
  atlasHexagram: ({ number }) => `atlas/hexagram/${number}`,
  atlasTerm: ({ term, section }) =>
    `atlas/term/${term + 1}${section === undefined ? '' : `?section=${section}`}`,
  // A `termIndex` of 2 gives `challenge/term/3`, which the challenge link counts from 1 as well.
  challenge: ({ termIndex }) => `challenge/term/${termIndex + 1}`,
  natalEdit: ({ editExisting }) => (editExisting ? 'birth' : undefined),
  classicsReader: ({ anchor }) => `classic/${anchor}`,
  inbox: () => 'inbox',
  day: ({ date }) => (date ? `day/${gregorianDateText(date)}` : 'day'),
};

/** The link that leads to a page, if there is one. */
export function addressOfPage({ name, args }: OpenedPage): string | undefined {
  // The cast again picks one page to stand for all; the name and the arguments come from the same
  // opened page, so they fit.
  const path = (addresses[name] as PageAddresses['day'])?.(args as RouteArgs<'day'>);
  return path && `tessavel:/${path}`;
}
