import { ValueNotifier } from '#base/notifier.ts';
import { scrollToTop } from '#ui/motion/scroll-to-top.ts';
import { noteMove } from '#ui/pages/whereabouts.ts';
import type { DeepLink } from './deep-link.ts';
import type { DeskMoment } from './desk-frame.ts';
import { bumpSharedRevision } from './revisions.ts';
import type { TabName } from './tabs.ts';

/** The frame around the main pages: what it shows, and what the pages ask of it. */
export class AppShell {
  readonly currentTab = new ValueNotifier<TabName>('home');
  readonly tabBadges = new ValueNotifier<ReadonlySet<TabName>>(new Set());
  /** The home page has something open where the dock stands. */
  readonly bottomBarHidden = new ValueNotifier(false);
  readonly dockCollapsedOnHome = new ValueNotifier(false);
  /** What a desk over the home page would show; nothing while none may lie there. */
  readonly deskMoment = new ValueNotifier<(() => DeskMoment) | undefined>(undefined);
  /** The desk hides the main pages, and the rail beside them. */
  readonly isCovered = new ValueNotifier(false);
  /** The introduction lies over the main pages: links and questions wait until it has gone. */
  readonly isIntroducing = new ValueNotifier(false);
  /** What scrolls inside the main pages. */
  readonly scrollers = new ValueNotifier<ReadonlyMap<HTMLElement, TabName>>(new Map());
  /** A link that waits until the pages are there. */
  readonly pendingLink = new ValueNotifier<DeepLink | undefined>(undefined);
  /** The link that led to a page, until the page takes it. */
  readonly arrival = new ValueNotifier<{ tab: TabName; link: DeepLink } | undefined>(undefined);
  readonly #beforeSwitch: () => void;

  constructor({ beforeSwitch = () => {} }: { readonly beforeSwitch?: () => void } = {}) {
    this.#beforeSwitch = beforeSwitch;
  }

  /** As when its button is tapped: chosen once more, a page glides to its top. */
  selectTab(tab: TabName): void {
    noteMove();
    this.setTabBadge(tab, false);
    if (tab === this.currentTab.value) {
      if (tab !== 'home') this.#scrollToTop(tab, { glide: true });
      return;
    }
    this.#beforeSwitch();
    this.currentTab.value = tab;
    if (tab === 'home') bumpSharedRevision();
  }

  /** For links and for buttons elsewhere: the page opens at its top. */
  goToTab(tab: TabName): void {
    if (tab !== this.currentTab.value && tab !== 'home') this.#scrollToTop(tab, { glide: false });
    this.selectTab(tab);
  }

  setTabBadge(tab: TabName, shown: boolean): void {
    const badges = this.tabBadges.value;
    if (badges.has(tab) === shown) return;
    const others = [...badges].filter((other) => other !== tab);
    this.tabBadges.value = new Set(shown ? [...others, tab] : others);
  }

  setBottomBarHidden(hidden: boolean): void {
    this.bottomBarHidden.value = hidden;
  }

  setDockCollapsedOnHome(collapsed: boolean): void {
    this.dockCollapsedOnHome.value = collapsed;
  }

  /** Leads to the place as soon as that is possible; a newer request takes the place of this one. */
  requestShellNavigation(link: DeepLink): void {
    this.pendingLink.value = link;
  }

  addScroller(scroller: HTMLElement, tab: TabName): () => void {
    this.scrollers.value = new Map([...this.scrollers.value, [scroller, tab]]);
    return () => {
      const others = [...this.scrollers.value].filter(([other]) => other !== scroller);
      this.scrollers.value = new Map(others);
    };
  }

  #scrollToTop(tab: TabName, how: { readonly glide: boolean }): void {
    for (const [scroller, owner] of this.scrollers.value)
      if (owner === tab) scrollToTop(scroller, how);
  }
}
