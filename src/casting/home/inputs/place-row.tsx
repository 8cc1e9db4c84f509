/*
 * Shows the place of the cast in a settings row that opens the place picker, with a prompt for the
 * device location beside it. The picker and the prompt both end in the same place field of the
 * cast input, so choosing either way renders the row again.
 */
import { useText } from '#l10n/use-text.tsx';
import { placeAfterGuess } from '#place/picker/place-field.ts';
import { UseLocationPrompt } from '#place/picker/use-location-prompt.tsx';
import { useServices } from '#services/use-services.ts';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { pickPlace } from './question-context.ts';
import { SettingsRow } from './rows.tsx';

/** Offers to use the location, as long as there is neither a place nor an answer. */
export function LocationOffer() {
  const home = useHome();
  const { location } = useServices();
  const { place } = useHomeView().castInput;
  // Once the place has a label the prompt is gone, whichever way the label came.
  if (place.label !== '') return null;
  return (
    <UseLocationPrompt
      service={location}
      onPicked={(guess) => home.inputs.update({ place: placeAfterGuess(place, guess) })}
    >
      {null}
    </UseLocationPrompt>
  );
}

/**
 * The subtitle appears only for a place of kind 'auto', so a place chosen by hand isn't said to
 * come from the location.
 */
export function PlaceRow() {
  const home = useHome();
  const { place } = useHomeView().castInput;
  const text = useText();
  return (
    <SettingsRow
      title={text('placeTitle')}
      value={place.label || text('notSet')}
      subtitle={place.kind === 'auto' ? text('placeFromLocation') : undefined}
      emphasised
      onTap={() => void pickPlace(home)}
      beside={<LocationOffer />}
    />
  );
}
