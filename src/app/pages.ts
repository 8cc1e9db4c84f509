/*
 * Maps each route name to the screen name it goes by and to a function that imports its page. The
 * table itself loads no page: an import starts when load is called, and its promise goes straight
 * to the caller, so a failed fetch has to be handled there. Some entries add flags, which hold for
 * that entry alone.
 */
import type { RoutePages } from '#services/routes.ts';

/** Where each page is, room by room; its files are fetched when it is first opened. */
export const pages: RoutePages = {
  // reading
  signViewer: {
    screen: 'signOverlay',
    isPersonal: true,
    // The import has to stay inside the function, with its path written out: at the top of the
    // file it would load with the table, and a computed path would keep the bundler from finding
    // the page and splitting it off.
    load: () => import('#reading/card/sign-viewer.page.tsx'),
  },
  sharePanel: {
    screen: 'sharePanel',
    load: () => import('#reading/share/share-panel.page.tsx'),
  },

  // atlas
  atlas: {
    screen: 'atlas',
    load: () => import('#atlas/volumes/atlas.page.tsx'),
  },
  atlasHexagram: {
    screen: 'atlasHexagram',
    load: () => import('#atlas/hexagram/hexagram.page.tsx'),
  },
  atlasTerm: {
    screen: 'atlasTerm',
    load: () => import('#atlas/term/term.page.tsx'),
  },
  atlasNatal: {
    screen: 'atlasNatal',
    load: () => import('#atlas/pairs/natal-entry.page.tsx'),
  },

  // almanac
  day: {
    screen: 'day',
    load: () => import('#almanac/day/day.page.tsx'),
  },

  // confidant
  signPaper: {
    screen: 'signPaper',
    isPersonal: true,
    load: () => import('#confidant/page/sign-paper.page.tsx'),
  },

  // natal
  natal: {
    screen: 'natal',
    isPersonal: true,
    load: () => import('#natal/page/natal.page.tsx'),
  },
  natalSheet: {
    screen: 'natalSheet',
    // The isPersonal of the natal entry above doesn't reach this one or natalEdit, though they
    // share a room.
    load: () => import('#natal/sheet/natal-sheet.page.tsx'),
  },
  natalEdit: {
    screen: 'natalEdit',
    fillsScreen: true,
    // The one entry that sets fillsScreen.
    load: () => import('#natal/edit/natal-edit.page.tsx'),
  },

  // classics
  kb: {
    screen: 'kb',
    load: () => import('#classics/knowledge/knowledge.page.tsx'),
  },
  classicsShelf: {
    screen: 'classicsShelf',
    load: () => import('#classics/shelf/classics-shelf.page.tsx'),
  },
  classicsReader: {
    screen: 'classicsReader',
    load: () => import('#classics/reader/reader.page.tsx'),
  },
  classicsDrawer: {
    screen: 'classicDrawer',
    // The screen is "classicDrawer", while the key is "classicsDrawer". The two are separate
    // strings, so changing one leaves the other as it was.
    load: () => import('#classics/drawer/drawer.page.tsx'),
  },

  // me
  settings: {
    screen: 'settings',
    load: () => import('#me/settings/settings.page.tsx'),
  },
  signIn: {
    screen: 'auth',
    // Key and screen differ here too: "signIn" goes by "auth", and "account" below by
    // "settingsAccount".
    load: () => import('#me/account/sign-in.page.tsx'),
  },
  account: {
    screen: 'settingsAccount',
    load: () => import('#me/account/account.page.tsx'),
  },
  legal: {
    screen: 'legal',
    load: () => import('#me/legal/legal.page.tsx'),
  },
  onboarding: {
    screen: 'onboarding',
    // This page lies within the app's own folder, hence the relative path where the others use a
    // room's alias.
    load: () => import('./first-run/introduction/replay.page.tsx'),
  },
  notes: {
    screen: 'notes',
    load: () => import('#me/collections/notes.page.tsx'),
  },
  photoWall: {
    screen: 'photoWall',
    load: () => import('#me/collections/photo-wall.page.tsx'),
  },
  meAsks: {
    screen: 'meAsks',
    load: () => import('#me/collections/asks.page.tsx'),
  },
  challenge: {
    screen: 'challenge',
    load: () => import('#me/challenge/challenge.page.tsx'),
  },
  sealCalendar: {
    screen: 'sealCalendar',
    load: () => import('#me/seals/seal-calendar.page.tsx'),
  },

  // faces
  wallpaperGallery: {
    screen: 'wallpaperGallery',
    load: () => import('#faces/gallery/gallery.page.tsx'),
  },
  wallpaperPreview: {
    screen: 'wallpaperPreview',
    load: () => import('#faces/gallery/preview.page.tsx'),
  },
  standby: {
    screen: 'settingsStandby',
    load: () => import('#faces/desk/settings/desk-settings.page.tsx'),
  },

  // notify
  releaseNotes: {
    screen: 'releaseHistory',
    load: () => import('#notify/news/release-notes.page.tsx'),
  },
  inbox: {
    screen: 'inbox',
    load: () => import('#notify/letters/inbox.page.tsx'),
  },
  feedback: {
    screen: 'feedback',
    load: () => import('#notify/letters/feedback.page.tsx'),
  },
  notifications: {
    screen: 'settingsNotify',
    // Listed under its room, not its screen's prefix: "settingsNotify" comes from notify, as
    // "settingsStandby" comes from faces.
    load: () => import('#notify/reminders/notifications.page.tsx'),
  },
};
