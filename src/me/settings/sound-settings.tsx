/*
 * Draws the page where people turn sounds on or off and pick a voice for each sound group. The
 * switch and the voices reach the sound service first, so that they are heard at once, and are
 * stored after that; if storing fails, the service is set back to what the settings hold. Going
 * back to the recommended profile runs the other way round: first the store, then the service.
 * Changes are logged once they are kept.
 */
import { logSettingChange } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { playTickCue } from '#ui/sound/play-cues.ts';
import { previewGroup } from '#ui/sound/preview-group.ts';
import {
  applySoundSettings,
  clearSoundProfile,
  type SoundSettings,
  soundsEnabledIn,
  soundVoiceChoice,
  storeSoundOption,
  storeSoundsEnabled,
} from '#ui/sound/sound-choices.ts';
import { soundCues } from '#ui/sound/sound-cues.ts';
import {
  type SoundGroup,
  soundChoicesFor,
  soundGroups,
  soundGroupTexts,
} from '#ui/sound/sound-groups.ts';
import { recommendedProfile, sameProfile, withGroup } from '#ui/sound/sound-profile.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import { useListenable } from '#ui/use-value.ts';
import styles from './sound-settings.module.css';

interface SoundSettingsPageProps {
  readonly settings: SoundSettings;
  readonly sound: SoundService;
}

/** Switches all sounds, and gives each group of them a voice of its own. */
export function SoundSettingsPage({ settings, sound }: SoundSettingsPageProps) {
  const text = useText();
  // The two values below are read from the settings during render and kept in no state of their
  // own. This subscription is what draws the page again when a preference changes, so it has to
  // stay although its result isn't used.
  useListenable(settings.preferences.changes);
  const enabled = soundsEnabledIn(settings);
  const profile = soundVoiceChoice(settings);
  /** What can't be stored is as it was, on the page and in the ear. */
  const keep = async (stored: Promise<boolean>) => {
    const isKept = await keepChange(stored);
    // By now the service may already have the new value, since two of the handlers below set it
    // before the store has answered.
    if (!isKept) applySoundSettings(sound, settings);
    return isKept;
  };

  const switchSounds = async (on: boolean) => {
    sound.soundsEnabled = on;
    // The tick comes after the service is switched on, so that it can be heard. Switching off
    // plays nothing.
    if (on) playTickCue(sound, { haptic: false });
    if (await keep(storeSoundsEnabled(settings, on))) logSettingChange('sound', on ? 'on' : 'off');
  };

  const choose = async (group: SoundGroup, id: string) => {
    // A tap on the voice that is already chosen plays its preview again, but stores and logs
    // nothing.
    const isNew = profile[group] !== id;
    if (isNew) sound.setVoiceChoice(withGroup(profile, group, id));
    void previewGroup(sound, group, id);
    if (isNew && (await keep(storeSoundOption(settings, group, id)))) {
      // Names that the vocabulary lacks aren't told.
      logSettingChange(`sound_${group}`, id as 'off');
    }
  };

  const restoreSuggested = async () => {
    // Nothing was given to the service yet, so a failure ends here: no log entry, no new voices
    // and no tick.
    if (!(await keep(clearSoundProfile(settings)))) return;
    logSettingChange('sound_profile', 'recommended');
    sound.setVoiceChoice(recommendedProfile);
    // Waits until the tick is loaded after the change of voices, so that the cue below is ready
    // when it is asked for.
    await sound.preloadCues([soundCues.tick]);
    playTickCue(sound);
  };

  return (
    <SettingsPage title={text('soundTitle')}>
      <SettingsSection>
        <SettingsSwitchRow
          testId="sound-master-switch"
          title={text('soundTitle')}
          value={enabled}
          onChanged={switchSounds}
        />
      </SettingsSection>
      <fieldset className={styles.voices} disabled={!enabled}>
        {soundGroups.map((group) => {
          const { title, description } = soundGroupTexts[group];
          return (
            <RadioGroup key={group} label={text(title)}>
              <SettingsSection
                testId={`sound-section-${group}`}
                header={text(title)}
                footer={text(description)}
              >
                {soundChoicesFor(group).map((choice) => (
                  <SettingsChoiceRow
                    key={choice.id}
                    testId={`sound-option-${group}-${choice.id}`}
                    title={text(choice.title)}
                    subtitle={choice.description && text(choice.description)}
                    selected={profile[group] === choice.id}
                    onTap={() => choose(group, choice.id)}
                  />
                ))}
              </SettingsSection>
            </RadioGroup>
          );
        })}
        {!sameProfile(profile, recommendedProfile) && (
          <SettingsSection>
            <SettingsNavRow
              testId="sound-reset-recommended"
              title={text('soundRestoreSuggested')}
              onTap={restoreSuggested}
            />
          </SettingsSection>
        )}
      </fieldset>
    </SettingsPage>
  );
}
