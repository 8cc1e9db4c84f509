import type { ComponentType } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import type { TabName } from '#services/tabs.ts';
import type { ScreenId } from '#ui/pages/screen-id.ts';

export type TabGlyph = 'dial' | 'slip' | 'hall' | 'diamond';

export interface Tab {
  readonly name: TabName;
  readonly screen: ScreenId;
  readonly title: FixedMessageKey;
  readonly glyph: TabGlyph;
  /**
   * The page's own chunk. The page stays built: its window (`useWindowData`) is clear of rail and
   * dock, `useMotionSettings` tells whether it shows, and `#services/tab-page.tsx` has what scrolls
   * it and hands it links.
   */
  readonly load: () => Promise<{ readonly default: ComponentType }>;
  /** Ahead of time it is only built once all signs are computed. */
  readonly showsAllSigns?: boolean;
}

/** The main pages, from left to right. */
export const tabs: readonly Tab[] = [
  {
    name: 'home',
    screen: 'home',
    title: 'dialTitle',
    glyph: 'dial',
    load: () => import('#casting/home/home.page.tsx'),
  },
  {
    name: 'shelf',
    screen: 'signTab',
    title: 'daybookTitle',
    glyph: 'slip',
    load: () => import('#reading/shelf/shelf.page.tsx'),
    showsAllSigns: true,
  },
  {
    name: 'hall',
    screen: 'hall',
    title: 'libraryTitle',
    glyph: 'hall',
    load: () => import('#classics/hall/hall.page.tsx'),
  },
  {
    name: 'me',
    screen: 'me',
    title: 'meTab',
    glyph: 'diamond',
    load: () => import('#me/me.page.tsx'),
    showsAllSigns: true,
  },
];
