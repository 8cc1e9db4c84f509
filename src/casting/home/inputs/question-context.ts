/*
 * Joins the scene, companion and place choices of a question to their picker sheets and to their
 * translated labels. Each picker reads the current value from the home state when it opens and
 * waits for the user. The scene is handed back to the caller, while companion and place are
 * written to the state here.
 */
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { editPlaceField } from '#place/picker/place-picker.tsx';
import { castScenes, type SceneKey } from '#signs/engine/scenes.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { type Companion, companions } from '../state/cast-input.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import { showInputPickerSheet } from './input-picker.tsx';

/**
 * Keyed by the full scene type, so a scene added there fails to compile until it has a hint.
 */
const sceneHints: Readonly<Record<SceneKey, FixedMessageKey>> = {
  daily: 'situationGoodStart',
  travel: 'situationGoingOut',
  family: 'situationWithChildren',
  work: 'situationUndecided',
  chat: 'situationBeforeMessage',
  study: 'situationHardToFocus',
  create: 'situationNeedIdeas',
  review: 'situationDayDone',
};

const companionLabels: Readonly<Record<Companion, FixedMessageKey>> = {
  一人: 'companionAlone',
  两人: 'companionTwo',
  家人: 'companionFamily',
  朋友: 'companionFriends',
  同事: 'companionColleagues',
};

/**
 * Same order as the scene table: callers use an index into one to reach the other.
 */
export const sceneLabels = (text: Text): readonly string[] =>
  castScenes.map(({ key }) => sceneLabel(text, key));

export const companionLabel = (text: Text, companion: Companion): string =>
  text(companionLabels[companion]);

/**
 * Stores nothing itself; a sheet without a choice resolves to undefined, which the caller has to
 * check.
 */
export function pickScene(home: HomeDialState, text: Text): Promise<string | undefined> {
  const labels = sceneLabels(text);
  return showInputPickerSheet<string>({
    title: text('sceneFieldLabel'),
    current: home.now.castInput.scene,
    options: castScenes.map(({ key }, place) => ({
      value: key,
      label: labels[place]!,
      detail: text(sceneHints[key]),
    })),
  });
}

/**
 * Goes through chooseCompanion instead of the general update, and not at all if nothing was
 * chosen.
 */
export async function pickCompanion(home: HomeDialState, text: Text): Promise<void> {
  const companion = await showInputPickerSheet<Companion>({
    title: text('companionTitle'),
    current: home.now.castInput.companion,
    options: companions.map((value) => ({ value, label: companionLabel(text, value) })),
  });
  if (companion !== undefined) home.inputs.chooseCompanion(companion);
}

export async function pickPlace(home: HomeDialState): Promise<void> {
  // Kept to compare by identity after the wait: getting this same object back counts as no choice.
  const { place: before } = home.now.castInput;
  const place = await editPlaceField(before, home.core.services.location);
  // Without a choice, one that was found meanwhile stays.
  if (place !== before) home.inputs.update({ place });
}
