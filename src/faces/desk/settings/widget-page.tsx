/*
 * Draws the settings of one widget slot at a time: its default form, whether it changes daily, and
 * the forms that take turns. The slot picked at the top is local state and decides which stored
 * choice is read and written. Each edit goes through `change`, which lays the edited fields over
 * the choice just read and saves the whole.
 */
import { useState } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import {
  type OfferedWidgetForm,
  offeredWidgetForms,
  readWidgetFormChoice,
  saveWidgetFormChoice,
  type WidgetFormChoice,
  type WidgetSlot,
} from '#store/settings/widget-forms.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SegmentedChoice } from '#ui/controls/segmented-choice.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsNavRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { useListenable } from '#ui/use-value.ts';
import { FormPicture } from './form-picture.tsx';
import { useOneChange } from './use-one-change.ts';

/**
 * The Record type asks for every offered form, so a new one doesn't compile until it has a title
 * here.
 */
const formTitles: Readonly<Record<OfferedWidgetForm, FixedMessageKey>> = {
  tear: 'standbyTearOffCalendar',
  pentad: 'standbyMicroseasons',
  moon: 'standbyMoonPhase',
  page: 'standbyBookPage',
  xiu: 'standbyLunarMansions',
};

/** What the two widgets on a phone's home screen show. */
export function WidgetPage() {
  const text = useText();
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  const keep = useOneChange();
  // Kept by the page alone: each time it is opened it starts with the left widget.
  const [slot, setSlot] = useState<WidgetSlot>('left');
  const choice = readWidgetFormChoice(preferences, slot);
  // The fields that aren't in `part` come from the choice of this render, so turning the rotation
  // off keeps its list of forms for the next time.
  const change = (part: Partial<WidgetFormChoice>) =>
    keep(() => saveWidgetFormChoice(preferences, slot, { ...choice, ...part }));
  const { defaultForm, rotateDaily, rotation } = choice;

  /** One form always stays. */
  const switchInRotation = (form: OfferedWidgetForm) => {
    // Taking the form out also tells whether it was in. With tear and moon in rotation, a tap on
    // moon leaves one of two, so tear alone is saved; a tap on page leaves both, so page is added
    // at the end.
    const others = rotation.filter((other) => other !== form);
    const next = others.length < rotation.length ? others : [...rotation, form];
    // With moon alone, a tap on moon leaves an empty list, and nothing is saved: the daily change
    // needs something to show.
    if (next.length > 0) change({ rotateDaily: true, rotation: next });
  };
  return (
    <SettingsPage title={text('standbyWidgets')}>
      <SegmentedChoice
        label={text('standbyWidgets')}
        items={[
          { value: 'left', label: text('standbyCellLeft') },
          { value: 'right', label: text('standbyCellRight') },
        ]}
        selected={slot}
        onSelect={setSlot}
      />
      <RadioGroup label={text('faceDefaultForm')}>
        <SettingsSection header={text('faceDefaultForm')}>
          {offeredWidgetForms.map((form) => (
            <SettingsChoiceRow
              key={form}
              testId={`standby-default-${form}`}
              title={text(formTitles[form])}
              leading={<FormPicture name={form} />}
              selected={form === defaultForm}
              onTap={() => change({ defaultForm: form })}
            />
          ))}
        </SettingsSection>
      </RadioGroup>
      <SettingsSection header={text('standbyFormsInRotation')}>
        <SettingsSwitchRow
          title={text('standbyRotateDaily')}
          value={rotateDaily}
          testId="standby-rotate"
          onChanged={(isOn) => change({ rotateDaily: isOn })}
        />
        {rotateDaily &&
          offeredWidgetForms.map((form) => (
            <SettingsNavRow
              key={form}
              testId={`standby-rotation-${form}`}
              title={text(formTitles[form])}
              role="checkbox"
              aria-checked={rotation.includes(form)}
              trailing={rotation.includes(form) && <Icon name="check" />}
              onTap={() => switchInRotation(form)}
            />
          ))}
      </SettingsSection>
    </SettingsPage>
  );
}
