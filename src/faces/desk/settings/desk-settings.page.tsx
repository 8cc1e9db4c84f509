/*
 * Draws the settings page for the half-open display: a radio list of faces and a switch that keeps
 * the screen on. Both sections need a layout that reports a duo device; elsewhere the page has
 * only its title. What is tapped goes through `keep` into the stores, and the page reads the
 * chosen face from the preferences again when these report a change.
 */
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import {
  deskFormTitles,
  firstDeskForm,
  offeredDeskForms,
  readDeskForm,
  saveDeskForm,
} from '#store/settings/desk-form.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsSection,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useListenable } from '#ui/use-value.ts';
import { FormIcon, FormPicture } from './form-picture.tsx';
import { useOneChange } from './use-one-change.ts';

/** What the half-folded phone looks like on a desk, and whether it stays on. */
export default function DeskSettings() {
  const text = useText();
  const { duo } = useDeviceLayout();
  const { preferences, switches } = useServices().settings;
  // readDeskForm is a plain read, so without this the mark would stay on the old row after a save.
  useListenable(preferences.changes);
  // One instance serves both sections: a tap on the switch while a face is still being saved is
  // dropped, and the other way round.
  const keep = useOneChange();
  const chosen = readDeskForm(preferences);
  return (
    <SettingsPage title={text('standbyAndDesk')}>
      {duo.isDuo && (
        <RadioGroup label={text('chooseDisplay')}>
          <SettingsSection header={text('chooseDisplay')} testId="standby-desk-forms">
            {offeredDeskForms.map((id) => (
              <SettingsChoiceRow
                key={id}
                testId={`standby-desk-${id}`}
                title={text(deskFormTitles[id])}
                leading={
                  id === firstDeskForm ? <FormPicture name="wheel" /> : <FormIcon name={id} />
                }
                selected={id === chosen}
                onTap={() => keep(() => saveDeskForm(preferences, id))}
              />
            ))}
          </SettingsSection>
        </RadioGroup>
      )}
      {duo.isDuo && (
        <SettingsSection>
          <SettingsSwitchRow
            title={text('displayWakeKeepAwake')}
            value={switches.deskAwake.isOn}
            testId="lianpan-keep-awake"
            onChanged={(isOn) => keep(() => switches.deskAwake.turn(isOn))}
          />
        </SettingsSection>
      )}
    </SettingsPage>
  );
}
