/*
 * Lets people choose the minute of the day for the daily reminder, by a preset row or a time
 * field. Both ways end in one function that stores the minute and then logs the choice. The page
 * keeps no copy of the stored value: it redraws when the preferences change and reads the minute
 * again, from which follow the marked row and the note on quiet hours. Only the time field holds a
 * draft of its own while it is being edited.
 */
import { useState } from 'react';
import { logSettingChange } from '#base/usage-log.ts';
import { formatMinuteOfDay } from '#calendar/clock-reading.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
} from '#ui/controls/settings/settings-rows.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useListenable } from '#ui/use-value.ts';
import { clockMinutesText, presetAt, presetLabel, reminderHourPresets } from './daily-time.ts';
import { afterQuietMinute, isQuietMinute } from './quiet-hours.ts';
import { dailyMinutesIn, isReminderOn, setDailyReminderMinutes } from './reminder-prefs.ts';
import styles from './reminders.module.css';

type UsageName = Parameters<typeof logSettingChange<'notify_time'>>[1];

/** When the day's card is asked for: in one of six double-hours, or at a time of one's own. */
export function DailyReminderTimePage() {
  const text = useText();
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  const minutes = dailyMinutesIn(preferences);
  const chosen = presetAt(minutes);
  // A time in the quiet hours stays selected as chosen; the note only tells when the reminder
  // comes instead. With the quiet hours turned off there is no note.
  const isMoved = isQuietMinute(minutes) && isReminderOn(preferences, 'nightQuiet');
  const movedNote = isMoved
    ? text('reminderAfterQuietHours', { time: clockMinutesText(text, afterQuietMinute) })
    : undefined;
  // The log entry waits for the change, so one that isn't kept goes unlogged. A preset is logged
  // by its hour, such as 8 for minute 480, an own time just as custom.
  const choose = async (next: number, name: UsageName) => {
    if (await keepChange(setDailyReminderMinutes(preferences, next)))
      logSettingChange('notify_time', name);
  };
  return (
    <SettingsPage title={text('reminderKindDoubleHour')}>
      <RadioGroup label={text('reminderKindDoubleHour')}>
        <SettingsSection
          header={text('reminderKindDailyCard')}
          footer={[text('reminderLocalTimeNote'), movedNote].filter(Boolean).join('\n')}
        >
          {reminderHourPresets.map((preset) => (
            <SettingsChoiceRow
              key={preset.hour}
              title={presetLabel(text, preset)}
              selected={preset === chosen}
              testId={`notify-hour-${preset.hour}`}
              onTap={() => void choose(60 * preset.hour, `${preset.hour}`)}
            />
          ))}
          <CustomTimeRow
            minutes={minutes}
            isOwn={chosen === undefined}
            onChange={(next) => void choose(next, 'custom')}
          />
        </SettingsSection>
      </RadioGroup>
      <SpokenStatus>{movedNote}</SpokenStatus>
    </SettingsPage>
  );
}

interface CustomTimeRowProps {
  readonly minutes: number;
  /** None of the hours above has it. */
  readonly isOwn: boolean;
  readonly onChange: (minutes: number) => void;
}

/** The phone's own picker. While it turns, or digits are typed, the field shows what is there so far. */
function CustomTimeRow({ minutes, isOwn, onChange }: CustomTimeRowProps) {
  const text = useText();
  const type = useType();
  // Undefined means that the stored minute shows. An empty draft is still a draft, so a cleared
  // field stays empty until it loses focus.
  const [draft, setDraft] = useState<string>();
  const change = (time: string) => {
    setDraft(time);
    // 08:30 gives 8 and 30, so minute 510. A cleared field splits into a single part, the minute
    // is undefined, and the stored time stays.
    const [hour, minute] = time.split(':').map(Number);
    if (hour !== undefined && minute !== undefined) onChange(60 * hour + minute);
  };
  const field = (
    <input
      type="time"
      className={styles.time}
      style={inField(type.plain(14))}
      data-own={isOwn || undefined}
      value={draft ?? formatMinuteOfDay(minutes)}
      onChange={({ target }) => change(target.value)}
      onBlur={() => setDraft(undefined)}
    />
  );
  return (
    <SettingsNavRow
      title={text('reminderCustomTime')}
      value={field}
      isLabel
      testId="notify-hour-custom"
    />
  );
}
