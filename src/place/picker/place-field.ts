/** What a form keeps of a place. */
export interface PlaceField {
  /** As shown; empty where there is no place. */
  readonly label: string;
  /** The id of the chosen city, or of the one nearest to the device. */
  readonly value?: number | undefined;
  readonly kind: '' | 'city' | 'auto' | 'manual';
}

export interface PlacePickResult extends PlaceField {
  /** The label names a city nearby, not the user's own town. */
  readonly near: boolean;
}

export const noPlace: PlaceField = { label: '', kind: '' };

export const clearedPlace: PlacePickResult = { ...noPlace, near: false };

export const setPlaceManual = (label: string): PlaceField => ({ label, kind: 'manual' });

export const setPlaceCity = (cityId: number, label: string): PlaceField => ({
  label,
  value: cityId,
  kind: 'city',
});

const setPlaceAuto = (value: number | undefined, label: string): PlaceField => ({
  label,
  value,
  kind: 'auto',
});

/** The field after a pick. Whatever a person picks replaces what was there. */
export function placeAfterPick({ label, value, kind }: PlacePickResult): PlaceField {
  if (label === '') return noPlace;
  if (kind === 'city' && value !== undefined) return setPlaceCity(value, label);
  return kind === 'auto' ? setPlaceAuto(value, label) : setPlaceManual(label);
}

/** The field after a place was found unasked: it fills only an empty one. */
export const placeAfterGuess = (field: PlaceField, guess: PlacePickResult): PlaceField =>
  field.label === '' ? placeAfterPick(guess) : field;
