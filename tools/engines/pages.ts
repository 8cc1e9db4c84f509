/** A page of the app, and the way to it. */
export interface EnginePage {
  /**
   * Has to be unique, as it names the picture: `atlas` in Firefox is saved as `atlas.firefox.png`,
   * and a second row of that name would overwrite it. It is also what words on the command line
   * are compared with, where a part is enough: `introduction` picks three rows.
   */
  readonly name: string;
  /**
   * With a path the page is opened by its address, and the page after it in the same window gets a
   * fresh load as well. Without one the way starts at `/`, or at the tabs once Back has cleared
   * the layers of the page before. That is why the taps of a row without a path begin with a tab:
   * it is the one thing sure to be within reach in both cases.
   */
  readonly path?: string;
  /** What is tapped from there: a selector in brackets, or the beginning of a name or text. */
  readonly taps?: readonly string[];
  /** What is there once the page has come. */
  readonly shows: string;
}

/**
 * The bracket at the start matters: `find` and `tap` take a text that begins with one as a
 * selector, and anything else as the beginning of a label or of visible text. `Share` in a row is
 * therefore looked up by name, `id('share-go')` by its attribute.
 */
const id = (testId: string) => `[data-testid="${testId}"]`;
/**
 * The tabs are known by their place, counted from 0, so `library` is `[data-testid="tab-item-2"]`.
 * If the order of the tabs changes, the names here have to change with it, or rows would start
 * from the wrong tab.
 */
const [home, daybook, library, me] = [0, 1, 2, 3].map((place) => id(`tab-item-${place}`));

/** Every page is looked at in all engines; a new one adds its row. One sign is there, with a note, a photo and a seal. */
export const enginePages: readonly EnginePage[] = [
  { name: 'home', taps: [home!], shows: id('method-glyph-numbers') },
  { name: 'daybook', taps: [daybook!], shows: '[data-slip]' },
  { name: 'paper', taps: [daybook!, '[data-slip]', id('sign-act-读')], shows: id('paper-scroll') },
  { name: 'ask', taps: [daybook!, '[data-slip]', id('sign-act-问')], shows: id('paper-dock') },
  { name: 'share', taps: [daybook!, '[data-slip]', 'Share'], shows: id('share-go') },
  { name: 'library', taps: [library!], shows: id('hall-scroll') },
  { name: 'classics', taps: [library!, id('hall-row-classics')], shows: id('classics-shelf-back') },
  { name: 'reader', path: '/classic/zhouyi.hex.11', shows: id('classics-reader') },
  { name: 'knowledge', taps: [library!, id('hall-row-kb')], shows: 'Compendium' },
  { name: 'atlas', taps: [library!, id('hall-status-atlas')], shows: id('atlas-ring') },
  { name: 'hexagram', path: '/atlas/hexagram/11', shows: id('hex-detail-atlas') },
  { name: 'term', path: '/atlas/term/5', shows: 'Clear and Bright' },
  { name: 'me', taps: [me!], shows: id('me-identity-avatar') },
  { name: 'day', path: '/day/2026-03-20', shows: id('day-sky-canvas') },
  { name: 'birth', path: '/birth', shows: id('birth-sky-year-only') },
  {
    name: 'birth-sheet',
    taps: [home!, id('method-glyph-time'), id('natal-row')],
    shows: id('natal-sheet'),
  },
  { name: 'notes', taps: [me!, id('me-stat-2')], shows: id('notes-entry') },
  { name: 'photos', taps: [me!, id('me-stat-1')], shows: 'Photo album' },
  { name: 'seals', taps: [me!, id('me-stat-0')], shows: '[data-testid^="seal-month"]' },
  { name: 'settings', taps: [me!, id('me-settings')], shows: id('settings-skin') },
  {
    name: 'wallpapers',
    taps: [me!, id('me-settings'), id('settings-wallpaper')],
    shows: id('wallpaper-thumb-H-1'),
  },
  {
    name: 'wallpaper',
    taps: [me!, id('me-settings'), id('settings-wallpaper'), id('wallpaper-thumb-H-1')],
    shows: id('wallpaper-save'),
  },
  {
    name: 'notifications',
    taps: [me!, id('me-settings'), id('profile-notify')],
    shows: id('notify-system-row'),
  },
  {
    name: 'backup',
    taps: [me!, id('me-settings'), id('settings-backup')],
    shows: id('backup-export'),
  },
  {
    name: 'legal',
    taps: [me!, id('me-settings'), id('settings-privacy')],
    shows: 'What stays on your device',
  },
  {
    name: 'releases',
    taps: [me!, id('me-settings'), id('settings-release-history')],
    shows: '[data-testid^="release-row"]',
  },
  {
    name: 'introduction',
    taps: [me!, id('me-settings'), id('settings-introduction')],
    shows: id('intro-cast'),
  },
  {
    name: 'introduction-asking',
    taps: [me!, id('me-settings'), id('settings-introduction'), 'Next'],
    shows: 'Unsure of the card',
  },
  {
    name: 'introduction-keeping',
    taps: [me!, id('me-settings'), id('settings-introduction'), 'Next', 'Next'],
    shows: id('intro-start'),
  },
  { name: 'letters', path: '/inbox', shows: 'Letterbox' },
  {
    name: 'feedback',
    taps: [me!, id('me-settings'), id('settings-feedback')],
    shows: id('feedback-text'),
  },
];
