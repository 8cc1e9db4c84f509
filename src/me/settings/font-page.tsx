/*
 * Lets people choose the typeface for letters and numerals. A row is made for each entry of
 * `bodyFontFamilies` and drawn in its own face, so the list is its own preview. The page holds no
 * state: a tap goes to `appearance`, and the mark moves once `appearance.bodyFont` changes.
 */
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsChoiceRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { type BodyFont, bodyFontFamilies } from '#ui/text/body-font.ts';
import { useValue } from '#ui/use-value.ts';

/**
 * The same words stand in each row, with letters and digits, so that the faces can be compared.
 */
const sample = 'Tessavel · 2026-09-23 09:41';

export function FontPage() {
  const text = useText();
  const { appearance } = useServices();
  const current = useValue(appearance.bodyFont);
  return (
    <SettingsPage title={text('typefaceTitle')}>
      <RadioGroup label={text('fontLettersAndNumerals')}>
        <SettingsSection
          header={text('fontLettersAndNumerals')}
          footer={text('fontChineseSystemNote')}
        >
          {Object.entries(bodyFontFamilies).map(([font, family]) => {
            // The quotes keep a family name with spaces in one piece. Characters that the face
            // lacks fall through to the families of the variable.
            const style = { fontFamily: `'${family}', var(--body-families)` };
            return (
              <SettingsChoiceRow
                key={font}
                testId={`font-${font}`}
                title={family}
                titleStyle={style}
                titleLanguage="en"
                subtitle={sample}
                subtitleStyle={style}
                selected={font === current}
                onTap={() => void keepChange(appearance.setBodyFont(font as BodyFont))}
              />
            );
          })}
        </SettingsSection>
      </RadioGroup>
    </SettingsPage>
  );
}
