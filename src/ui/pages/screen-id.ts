/*
 * Keeps the closed list of screen ids and reports the opening of a screen to the usage log. The id
 * type is drawn from the list, so an id has to be added there before code can use it. On the way
 * to the log an id turns from camel case to snake case, once in the types and once at run time; a
 * cast joins the two, so they have to be changed together.
 */
import { logUsage } from '#base/usage-log.ts';

// biome-ignore format: a list reads better in a block
const screenIds = [
  'home', 'signTab', 'hall', 'me', 'signPaper', 'day', 'atlas', 'atlasHexagram', 'atlasTerm',
  'atlasNatal', 'kb', 'classicsShelf', 'classicsReader', 'natal', 'natalEdit', 'wallpaperGallery',
  'wallpaperPreview', 'inbox', 'challenge', 'sealCalendar', 'notes', 'photoWall', 'settings',
  'settingsPage', 'mePage', 'meAsks', 'legal', 'locationConsent', 'auth', 'authConsent',
  'consentWithdraw', 'notifyInvite', 'signActions', 'photoViewer', 'photoDelete', 'solarPlace',
  'sharePanel', 'whatsNew', 'classicParagraphMenu', 'classicDrawer', 'classicContents',
  'inboxMessage', 'confirmAction', 'notifyHour', 'watch', 'feedback', 'standbyTarget',
  'standbyDuration', 'timezonePickerSheet', 'sealName', 'windowDiagnostics', 'onboarding',
  'natalCity', 'accountLogout', 'timezonePicker', 'backupExport', 'backupImport',
  'backupSeedConflict', 'backupNatalConflict', 'accountDelete', 'birthTimePlace', 'askDelete',
  'askIntro', 'askSupport', 'askFeedback', 'inputPicker', 'shichenPicker', 'placePicker',
  'signOverlay', 'natalSheet', 'atlasHexagramsVolume', 'atlasTermsVolume', 'atlasNatalVolume',
  'hallHexagramsVolume', 'hallTermsVolume', 'hallNatalVolume', 'kbHome', 'kbChapter', 'kbTopic',
  'kbEntry', 'settingsSkin', 'settingsLanguage', 'settingsSound', 'settingsNotify',
  'settingsStandby', 'settingsFont', 'settingsCalendar', 'settingsBackup', 'settingsAbout',
  'settingsAccount', 'releaseHistory', 'onboardingCast', 'onboardingReadAsk', 'onboardingRecord',
  'homeDetail', 'homeMethod',
] as const;

export type ScreenId = (typeof screenIds)[number];

/**
 * Goes letter by letter until none is left: `kbHome` gives k, b, _h, o, m, e, so "kb_home".
 */
type WireName<Name extends string> = Name extends `${infer Letter}${infer Rest}`
  ? `${Letter extends Lowercase<Letter> ? Letter : `_${Lowercase<Letter>}`}${WireName<Rest>}`
  : '';

/** The name of a screen in the usage log: `signTab` is "sign_tab". */
const screenWireName = (screen: ScreenId) =>
  screen.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`) as WireName<ScreenId>;

/**
 * Logs at every call, repeats included; `ScreenFrame` decides when a screen counts as opened.
 */
export function logScreenOpen(screen: ScreenId): void {
  logUsage('screen_open', { screen: screenWireName(screen) });
}
