/*
 * Shows a tappable hint for a birth that has an hour but no birthplace, until a stored flag says
 * it is done with. Tapping it opens the edit route, and the store is looked at again afterwards. A
 * city found there sets the same flag as the close button does.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { flagIn } from '#platform/preferences.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './natal-page.module.css';

const nudgeDone = 'tessavel_natal_city_nudge_done';

/** Once reminds who knows their hour that a birth city would make it exact. */
export function CityNudge({ entry }: { readonly entry: NatalEntry }) {
  const text = useText();
  const type = useType();
  const { settings, natal } = useServices();
  const [isDone, setDone] = useState(() => flagIn(settings.preferences, nudgeDone) === true);
  // Compares with `undefined`, so a birth at hour 0 still gets the hint.
  if (isDone || entry.hour === undefined || entry.birthplace) return null;

  function dismiss(): void {
    // The state hides the hint at once, without waiting for the preference to be written.
    setDone(true);
    void settings.preferences.set(nudgeDone, true);
  }
  async function addCity(): Promise<void> {
    await openRoute('natalEdit', { editExisting: true, askPlace: true });
    // Asks the store, since `entry` here is still the birth from before the edit.
    if (natal.shownEntry?.birthplace) dismiss();
  }
  return (
    <div className={styles.nudge}>
      <Pressable
        className={styles.nudgeText}
        style={type.plain(12.5, { height: 1.5 })}
        testId="natal-page-city-nudge"
        onTap={() => void addCity()}
      >
        {text('natalAddBirthCityHint')}
      </Pressable>
      <IconButton
        icon="close"
        size={16}
        label={text('closeAction')}
        testId="natal-page-city-nudge-close"
        onTap={dismiss}
      />
    </div>
  );
}
