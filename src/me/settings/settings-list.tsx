/*
 * Draws the list of all settings, with the present value beside many of the rows. It works in two
 * ways: without `shown` the rows lead to pages over the list, and with it the row of the page
 * beside the list is marked. `onOpen` leaves to the caller how a page opens. Values are read
 * afresh on each render, so the hooks at the top must listen to whatever the rows show. Rows whose
 * service or device feature is absent are left out.
 */
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { appPackage } from '#platform/app-package.ts';
import { canVibrate } from '#platform/haptics.ts';
import { keepChange } from '#services/keep-change.ts';
import { openLegalPage } from '#services/legal-documents.ts';
import { openRoute } from '#services/routes.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { shownPresets } from '#services/wallpaper-args.ts';
import { deskFormTitles, readDeskForm } from '#store/settings/desk-form.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useDeviceLayout, useHasLayoutOverride } from '#ui/layout/use-device-layout.tsx';
import { skinNames } from '#ui/skin/skin-names.ts';
import { soundsEnabledIn, soundVoiceChoice } from '#ui/sound/sound-choices.ts';
import { recommendedProfile, sameProfile } from '#ui/sound/sound-profile.ts';
import { bodyFontFamilies } from '#ui/text/body-font.ts';
import { useListenable, useValue } from '#ui/use-value.ts';
import { ChinaRows } from '../legal/china-rows.tsx';
import { FeedbackRow, NewVersionRow, WriteReviewRow } from './news-rows.tsx';
import { PrivacyRows } from './privacy-rows.tsx';
import { type SubpageName, subpages } from './subpages.tsx';
import { openWindowDiagnostics } from './window-diagnostics.tsx';

interface SettingsListProps {
  /** The page that stands beside the list; none where pages open over it. */
  readonly shown?: SubpageName;
  /**
   * Gets the name of the tapped subpage; the rows that open a route or a legal page don't come
   * through here.
   */
  readonly onOpen: (name: SubpageName) => void;
}

export function SettingsList({ shown, onOpen }: SettingsListProps) {
  const text = useText();
  const services = useServices();
  const { account, settings, appearance, sound, zone, touchpoints, platform, feedback } = services;
  const { reminders } = services;
  // The account row comes and goes with `accountId`.
  useListenable(account);
  // Reminders may be absent. The hook is called all the same, since hooks must run in the same
  // order on each render.
  useListenable(reminders?.permission);
  const { duo } = useDeviceLayout();
  // With a layout override the list gets a back label of its own.
  const isBesidePage = useHasLayoutOverride();
  // Where the choice has no native name of its own, the row says that the app follows the system.
  const language = useValue(appLanguageNotifier);
  // While one skin blends into another, the row already names the one it is going to.
  const skin = useValue(appearance.skin);
  const font = useValue(appearance.bodyFont);
  // Summaries such as those for sound, calendar and desk form are read straight from the settings.
  // This line and the next serve only to draw the list again when something there changes, so
  // their results go unused.
  useListenable(settings.preferences.changes);
  useValue(settings.settingsRevision);

  // Builds the row of one subpage. The chevron promises a page that slides over the list, so it
  // goes when a page stands beside it; the mark takes its place. The test id can be given where it
  // doesn't follow the pattern, as with 'profile-language'.
  const row = (name: SubpageName, value?: string, testId = `settings-${name}`) => (
    <SettingsNavRow
      key={name}
      title={text(subpages[name].title)}
      value={value}
      chevron={shown === undefined}
      selected={shown === name}
      testId={testId}
      onTap={() => onOpen(name)}
    />
  );
  const { haptics, coinShake, guidance } = settings.switches;
  // Turns haptics on or off at once and stores the choice afterwards, so the switch can be felt
  // without waiting for storage.
  const switchHaptics = async (isOn: boolean) => {
    sound.hapticsEnabled = isOn;
    // Must come after the line above, since the service has to be on for this pulse. Turning
    // haptics off gives none.
    if (isOn) sound.selectionHaptic();
    // If the choice can't be stored, the service goes back to what the setting holds, so that the
    // two don't drift apart.
    if (!(await keepChange(haptics.turn(isOn)))) sound.hapticsEnabled = haptics.isOn;
  };

  // The account has a row only beside a page and when somebody is signed in. The zone decides on
  // two groups: in 'cn' the privacy switches give way to `ChinaRows` at the end. The version row
  // is written out rather than made by `row`, because it also has a secondary action that opens
  // the window diagnostics.
  return (
    <SettingsPage
      title={text('settingsTitle')}
      backLabel={isBesidePage ? text('backAction') : undefined}
    >
      {shown !== undefined && account.accountId !== undefined && (
        <SettingsSection>{row('account')}</SettingsSection>
      )}
      <SettingsSection header={text('settingsSectionAppearance')}>
        {row('skin', text(skinNames[(skin.blend?.to ?? skin).kind]))}
        {row('font', bodyFontFamilies[font])}
        <SettingsNavRow
          title={text('wallpapersTitle')}
          value={text('wallpaperSetCount', { count: shownPresets.length })}
          chevron
          testId="settings-wallpaper"
          onTap={() => void openRoute('wallpaperGallery', {})}
        />
        {row(
          'language',
          nativeLanguageName(language) ?? text('languageFollowSystem'),
          'profile-language',
        )}
      </SettingsSection>
      <SettingsSection header={text('settingsSectionSound')}>
        {row('sound', soundSummary(text, services))}
        {canVibrate() && (
          <SettingsSwitchRow
            title={text('settingsHaptics')}
            value={haptics.isOn}
            testId="profile-haptics"
            onChanged={(isOn) => void switchHaptics(isOn)}
          />
        )}
        <SettingsSwitchRow
          title={text('castShakeToTossCoins')}
          value={coinShake.isOn}
          testId="profile-coin-shake"
          onChanged={(isOn) => void keepChange(coinShake.turn(isOn))}
        />
      </SettingsSection>
      <SettingsSection header={text('settingsSectionTime')}>
        {row('calendar', calendarSummary(text, services))}
        {reminders && row('notifications', reminders.summary(text), 'profile-notify')}
      </SettingsSection>
      {duo.isDuo && (
        <SettingsSection>
          {row('standby', text(deskFormTitles[readDeskForm(settings.preferences)]))}
        </SettingsSection>
      )}
      <SettingsSection header={text('settingsGuides')}>
        <SettingsSwitchRow
          title={text('settingsHomeHints')}
          value={guidance.isOn}
          testId="settings-hints"
          onChanged={(isOn) => void keepChange(guidance.turn(isOn))}
        />
        <SettingsNavRow
          title={text('settingsReplayIntro')}
          chevron
          testId="settings-introduction"
          onTap={() => void openRoute('onboarding', {})}
        />
      </SettingsSection>
      <SettingsSection header={text('settingsSectionPrivacy')}>
        {zone !== 'cn' && <PrivacyRows />}
        {row('backup')}
      </SettingsSection>
      <SettingsSection header={text('aboutAppTitle')}>
        <SettingsNavRow
          title={text(subpages.about.title)}
          value={appPackage.version}
          chevron={shown === undefined}
          selected={shown === 'about'}
          testId="settings-version-row"
          onTap={() => onOpen('about')}
          onSecondaryAction={openWindowDiagnostics}
        />
        {touchpoints && <NewVersionRow touchpoints={touchpoints} />}
        <SettingsNavRow
          title={text('releaseNotesTitle')}
          chevron
          testId="settings-release-history"
          onTap={() => void openRoute('releaseNotes', {})}
        />
        {platform.store.page && <WriteReviewRow page={platform.store.page} />}
        {feedback && <FeedbackRow />}
        <SettingsNavRow
          title={text('privacyPolicy')}
          chevron
          testId="settings-privacy"
          onTap={() => openLegalPage('privacy', services)}
        />
        <SettingsNavRow
          title={text('termsOfUseLink')}
          chevron
          testId="settings-terms"
          onTap={() => openLegalPage('terms', services)}
        />
        {zone === 'cn' && <ChinaRows />}
      </SettingsSection>
    </SettingsPage>
  );
}

/**
 * Gives one word for all sound settings: off, suggested or custom.
 */
function soundSummary(text: Text, { settings }: AppServices): string {
  // Asked first, because the chosen voices don't matter while sounds are off.
  if (!soundsEnabledIn(settings)) return text('settingOptionOff');
  // Compares the whole choice with the recommended profile, so one differing voice is enough for
  // 'custom'.
  const isSuggested = sameProfile(soundVoiceChoice(settings), recommendedProfile);
  return text(isSuggested ? 'settingOptionSuggested' : 'settingOptionCustom');
}

/**
 * Says when a new day begins and by which zone's clock.
 */
function calendarSummary(text: Text, { settings, platform }: AppServices): string {
  const zoneId = homeTimeZoneOf(settings, platform.zone);
  // Without a home time zone the day follows the device, and the text says so instead of naming a
  // zone.
  const zone = zoneId ? timeZoneLabel(text, zoneId) : text('timeZoneMatchDevice');
  // The day changes at 00:00 with `civilMidnight` and at 23:00 without it. The hour then gets the
  // clock mark of the text's language.
  const time = withOwnClockMark(text, settings.civilMidnight ? '00:00' : '23:00');
  return text('dayBoundaryChangesAt', { zone, time });
}
