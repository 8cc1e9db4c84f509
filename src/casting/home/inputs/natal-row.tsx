import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedNineStarLabel, localizedZodiacAnimal } from '#l10n/words/calendar-names.ts';
import { openNatalPage } from '#services/natal-page.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { useListenable } from '#ui/use-value.ts';
import { useHome } from '../panel/home-context.ts';
import { SettingsRow } from './rows.tsx';

/** The birth that takes part in the cast, or the way to enter one. */
export function NatalRow() {
  const home = useHome();
  const text = useText();
  const { natal, sound } = useServices();
  // There the sheet's dial would be too small to turn.
  const isLow = isShortWindow(useDeviceLayout());
  useListenable(natal);
  const { chart } = natal;

  async function enter(): Promise<void> {
    sound.selectionHaptic();
    if (isLow) return void openRoute('natalEdit', {});
    const isSaved = await openRoute('natalSheet', {
      onSaved: ({ color, strength }) => home.flash.flash(color, strength),
    });
    if (isSaved) showToast((words) => words('natalSavedNotice'));
  }

  const title = text('castYouLabel');
  if (!chart)
    return (
      <SettingsRow
        title={title}
        value={text('notSet')}
        chevron
        hint={text('natalFormOpenHint')}
        onTap={() => void enter()}
        testId="natal-row"
      />
    );
  const star = localizedNineStarLabel(text, chart.nineStarName);
  const animal = text('zodiacYearOf', { animal: localizedZodiacAnimal(text, chart.zodiac) });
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
