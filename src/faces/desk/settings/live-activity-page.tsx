/*
 * Draws three countdown switches, two of which open a further row while they are on: one for the
 * target double-hour, one for the reading time. Those rows push a sheet with options, wait for the
 * pick and store it. Everything shown is read from the preferences at each render, and every write
 * goes through the same `keep`, so a second change made during a running one is lost.
 */
import { doubleHours } from '#calendar/double-hours.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { LiveActivitySettings, readLiveActivities } from '#store/settings/live-activities.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { OptionSheetBody } from '#ui/sheets/option-sheet-body.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { useListenable } from '#ui/use-value.ts';
import { useOneChange } from './use-one-change.ts';

const readingMinutes = [15, 20, 25, 30, 45, 60];

/** The countdowns on a phone's lock screen. */
export function LiveActivityPage() {
  const text = useText();
  const { settings, platform } = useServices();
  const { preferences } = settings;
  useListenable(preferences.changes);
  const keep = useOneChange();
  const activities = new LiveActivitySettings(preferences);
  // A function, so that each change gets the time at which it is made. A value taken at render
  // could be long out of date by the time of a tap.
  const now = () => ({ nowMs: platform.clock.now(), device: platform.zone });
  const shown = readLiveActivities(preferences);
  // For a stored branch outside the list the row shows entry 10, so it still has a name and a
  // range.
  const target = doubleHours[shown.targetBranch] ?? doubleHours[10]!;

  const chooseTarget = async () => {
    // An option's value is its index in doubleHours, so the pick can be stored as a branch as it
    // is: the third entry gives 2.
    const options = doubleHours.map(({ name, alias, range }, value) => ({
      ...{ value, label: joinTexts(text, [name, alias]), detail: range },
    }));
    const branch = await pushSheetRoute<number>(
      <OptionSheetBody
        title={text('standbyTargetHour')}
        options={options}
        current={shown.targetBranch}
      />,
      { screen: 'standbyTarget', tall: true },
    );
    // Tested against undefined and not for truth, because branch 0 is a valid pick. The time is
    // read here, after the sheet has answered, and not when it was opened.
    if (branch !== undefined) keep(() => activities.chooseTargetHour(branch, now()));
  };
  // Works like chooseTarget, but the value is the number of minutes itself, so no lookup is
  // needed. A stored length that isn't in readingMinutes still shows in the row, only without an
  // option of its own in the sheet.
  const chooseMinutes = async () => {
    const options = readingMinutes.map((minutes) => ({
      ...{ value: minutes, label: text('minutesCount', { minutes }) },
    }));
    const minutes = await pushSheetRoute<number>(
      <OptionSheetBody
        title={text('standbyReadingDuration')}
        options={options}
        current={shown.readingMinutes}
      />,
      { screen: 'standbyDuration', tall: true },
    );
    if (minutes !== undefined) keep(() => activities.chooseReadingMinutes(minutes));
  };
  return (
    <SettingsPage title={text('liveActivitiesTitle')}>
      <SettingsSection>
        <SettingsSwitchRow
          title={text('standbyTermCountdown')}
          value={shown.termHandover}
          testId="standby-term-handover"
          onChanged={(isOn) => keep(() => activities.turnTermHandover(isOn))}
        />
        <SettingsSwitchRow
          title={text('standbyTargetHourCountdown')}
          value={shown.targetHour}
          testId="standby-target-chen"
          onChanged={(isOn) => keep(() => activities.turnTargetHour(isOn, now()))}
        />
        {shown.targetHour && (
          <SettingsNavRow
            title={text('standbyTargetHour')}
            value={`${joinTexts(text, [target.name, target.alias])} (${target.range})`}
            chevron
            testId="standby-target-chen-pick"
            onTap={() => void chooseTarget()}
          />
        )}
        <SettingsSwitchRow
          title={text('standbyReadingTimer')}
          value={shown.reading}
          testId="standby-reading-timer"
          onChanged={(isOn) => keep(() => activities.turnReading(isOn, now()))}
        />
        {shown.reading && (
          <SettingsNavRow
            title={text('standbyReadingDuration')}
            value={text('minutesCount', { minutes: shown.readingMinutes })}
            chevron
            testId="standby-reading-duration"
            onTap={() => void chooseMinutes()}
          />
        )}
      </SettingsSection>
    </SettingsPage>
  );
}
