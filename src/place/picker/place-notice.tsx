/*
 * Picks one remark out of the notices that the checks publish and shows it in a status region. The
 * choice also drives an effect that reports two of the remarks back to the checks as shown. The
 * solar remark carries its own two buttons, which call the checks directly.
 */
import { type ReactNode, useEffect } from 'react';
import { localizedCityName } from '#l10n/names/places.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useValue } from '#ui/use-value.ts';
import type { PlaceChecks, PlaceNotices } from '../location/place-notices.ts';
import styles from './place-notice.module.css';
import { placePickerLanguage } from './shown-names.ts';

/**
 * The order is the precedence: a missing place hides a zone mismatch, which hides the city notice,
 * and the solar offer comes last. The minutes are compared with undefined, so an offer of 0
 * minutes would still count.
 */
function firstOf(notices: PlaceNotices) {
  const { noObserverPlace, zoneMismatch, awayCity, solarPromptMinutes } = notices;
  if (noObserverPlace) return 'noPlace';
  if (zoneMismatch) return 'zone';
  if (awayCity) return 'awayCity';
  return solarPromptMinutes === undefined ? undefined : 'solarPrompt';
}

/** At most one remark about the place of a cast, or the offer to follow the Sun. */
export function PlaceNotice({ checks }: { readonly checks: PlaceChecks }) {
  const text = useText();
  const type = useType();
  const notices = useValue(checks.notices);
  const shown = firstOf(notices);
  // Reported after the render, and again only when the checks or the kind of remark change; new
  // minutes within the same offer don't report it twice.
  useEffect(() => {
    if (shown === 'awayCity' || shown === 'solarPrompt') checks.noteShown(shown);
  }, [checks, shown]);

  const content = (): ReactNode => {
    switch (shown) {
      case 'noPlace':
        return text('locationFailedClockTime');
      case 'zone':
        return text('doubleHourByPhoneZone');
      case 'awayCity': {
        const language = placePickerLanguage(text.localeName);
        // The assertion holds because firstOf gives 'awayCity' only where this city is set.
        const cityName = localizedCityName(notices.awayCity!, language);
        return text('awayFromCityNotice', { cityName });
      }
      case 'solarPrompt':
        return <SolarPrompt checks={checks} minutes={notices.solarPromptMinutes!} />;
    }
  };
  // The status element stays even when there is nothing to say, so that a screen reader already
  // knows the region when words enter it.
  return (
    <div role="status">
      {shown && (
        <p
          className={styles.note}
          style={type.plain(11.5, { height: 1.6, em: 0.08 })}
          data-testid={`place-notice-${shown}`}
        >
          {content()}
        </p>
      )}
    </div>
  );
}

interface SolarPromptProps {
  readonly checks: PlaceChecks;
  readonly minutes: number;
}

function SolarPrompt({ checks, minutes }: SolarPromptProps) {
  const text = useText();
  // The sign only chooses the sentence: -12 becomes "behind" with 12 minutes.
  const amount = { minutes: Math.abs(minutes) };
  return (
    <>
      {minutes < 0 ? text('solarTimeBehindBy', amount) : text('solarTimeAheadBy', amount)}
      <Pressable
        className={`${styles.link} ${styles.enable}`}
        style={{ fontWeight: 600 }}
        testId="solar-prompt-enable"
        onTap={() => void checks.enableSolarFromPrompt()}
      >
        {text('hintUseAction')}
      </Pressable>
      {' / '}
      <Pressable
        className={styles.link}
        testId="solar-prompt-dismiss"
        onTap={() => void checks.dismissSolarPrompt()}
      >
        {text('hintDeclineAction')}
      </Pressable>
    </>
  );
}
