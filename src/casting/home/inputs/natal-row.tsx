/*
 * Renders one settings row from the chart that the natal service holds. Without a chart it says so
 * and a tap starts birth entry; with one it joins the star label and the animal of the zodiac
 * year, and a tap opens the natal page.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedNineStarLabel, yearAnimalName } from '#l10n/words/calendar-names.ts';
import { openNatalPage } from '#services/natal-page.ts';
import { useServices } from '#services/use-services.ts';
import { useListenable } from '#ui/use-value.ts';
import { SettingsRow } from './rows.tsx';
import { useBirthEntry } from './use-birth-entry.ts';

/** The birth that takes part in the cast, or the way to enter one. */
export function NatalRow() {
  const text = useText();
  const { natal } = useServices();
  const enterBirth = useBirthEntry();
  // The chart is read straight off the service object, so this subscription is what brings a new
  // render. It stands before the early return because hooks must run in the same order each time.
  useListenable(natal);
  const { chart } = natal;
  const title = text('castYouLabel');
  if (!chart)
    return (
      <SettingsRow
        title={title}
        value={text('notSet')}
        chevron
        hint={text('natalFormOpenHint')}
        onTap={() => void enterBirth()}
        testId="natal-row"
      />
    );
  const star = localizedNineStarLabel(text, chart.nineStarName);
  const animal = text('zodiacYearOf', { animal: yearAnimalName(text, chart.zodiac) });
  return (
    <SettingsRow
      title={title}
      value={joinTexts(text, [star, animal])}
      emphasised
      chevron
      hint={text('natalPageOpenHint')}
      onTap={() => void openNatalPage()}
      testId="natal-row"
    />
  );
}
