/*
 * Builds the actions of a sign's card and the state they leave to show: the hint after a first
 * favourite and the number of pending photos for each sign. Favourites, seals and new photos first
 * run bringBackSign and only then write to the readings. Most writes pass through keeping, which
 * tells the host by onChanged once they are kept; photo imports do so themselves. actionsOnCard
 * binds the result to one sign.
 */
import { useMemo, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { openSharePanel } from '#services/share-panel.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { signPhotoLimit } from '#store/readings/sign-photos.ts';
import { scopedKeyFor } from '#store/records/user-scope.ts';
import { showActionGroups } from '#ui/sheets/action-groups.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { playTickCue } from '#ui/sound/play-cues.ts';
import { signShareItem } from '../../share/sign-share-item.ts';
import { importSignPhotos, photoImportMessage } from '../photos/import-photos.ts';
import { saveSignPhotoToGallery } from '../photos/save-photo.ts';
import { openPhotoViewer } from '../photos/sign-photo-viewer.tsx';
import { bringBackSign } from './bring-back-sign.ts';
import type { SignFaceState } from './sign-face-state.ts';

const hintSeen = 'tessavel_favorite_hint_seen';
const hintMs = 1600;

interface CardActionsInput {
  readonly readings: ScopeReadings;
  readonly faceOf: (signId: string) => SignFaceState;
  readonly onChanged?: (() => void) | undefined;
}

/** What can be done with a sign from its card, and what that leaves to show. */
export function useCardActions({ readings, faceOf, onChanged }: CardActionsInput) {
  const services = useServices();
  const text = useText();
  const [isKeepHintShown, setKeepHintShown] = useState(false);
  const [pendingPhotos, setPendingPhotos] = useState<ReadonlyMap<string, number>>(new Map());
  // Kept in a ref so that hideKeepHint can stop the timer even after the actions have been built
  // anew.
  const hintTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  // The actions keep their identity only while the dependencies do. A faceOf or onChanged made
  // anew in each render rebuilds them, and effects that depend on them run again.
  const actions = useMemo(() => {
    const { sound, settings, platform } = services;

    const broughtBack = (sign: SignResult) => bringBackSign(services.readings, readings, sign);

    // Gives whether the change was kept, and calls onChanged only then.
    async function keeping(change: Promise<unknown>): Promise<boolean> {
      const isKept = await keepChange(change);
      if (isKept) onChanged?.();
      return isKept;
    }

    function showKeepHintOnce(): void {
      const key = scopedKeyFor(readings.scope, hintSeen);
      if (settings.preferences.get(key) === true) return;
      // Marked as seen before the hint shows and without waiting for the write. The key is scoped,
      // so each readings scope has its own first time.
      void settings.preferences.set(key, true);
      setKeepHintShown(true);
      hintTimer.current = setTimeout(() => setKeepHintShown(false), hintMs);
    }

    async function addPhotos(sign: SignResult, from: 'camera' | 'album'): Promise<void> {
      const signId = sign.id;
      // Copies the map, since React needs a new object to render again. A later count replaces the
      // sign's earlier one: 3 and then 2 leaves 2.
      const onPending = (count: number) =>
        setPendingPhotos((known) => new Map([...known, [signId, count]]));
      const { pictures } = platform;
      // Handed over as a function, so the import decides when it runs and cancelling the picker
      // need not touch the readings.
      const beforeStoring = () => broughtBack(sign);
      const task = { readings, signId, pictures, from, onPending, beforeStoring };
      const result = await importSignPhotos(task);
      const message = photoImportMessage(text, result);
      if (message) showToast(message, { durationMs: 3200 });
      // Counts what was added, so an import that also gives a message still reports its change.
      if (result.added > 0) onChanged?.();
    }

    return {
      async keep(sign: SignResult): Promise<void> {
        const { id } = sign;
        // Settled before anything is awaited, so the write sets the opposite of what was shown at
        // the tap.
        const keeps = !readings.isSignFavorite(id);
        const change = broughtBack(sign).then(() => readings.setSignFavorite(id, keeps));
        const isDone = await keeping(change);
        // Asked again after the wait, because another tap may have taken the favourite back by
        // then, and the hint would no longer fit.
        if (isDone && keeps && readings.isSignFavorite(id)) showKeepHintOnce();
      },
      openNote({ id }: SignResult): void {
        playTickCue(sound);
        faceOf(id).openNotePanel();
      },
      send(sign: SignResult): void {
        playTickCue(sound);
        const { photos, repository, changes } = services.readings;
        const { library } = repository.libraries.value;
        void openSharePanel(signShareItem({ sign, readings, changes, photos, library }));
      },
      seal(sign: SignResult, actionId: string): void {
        // The toggle waits for broughtBack; if that fails, it isn't reached and keeping gets the
        // failed promise.
        void keeping(broughtBack(sign).then(() => readings.toggleSignAction(sign.id, actionId)));
      },
      async addPhoto(sign: SignResult): Promise<void> {
        const { id } = sign;
        const photoCount = readings.signPhotoRefs(id).length;
        // A full card ends here with a toast, before its note is closed or a choice is offered.
        if (photoCount >= signPhotoLimit) {
          showToast(text('photosPerCardLimit', { maxPhotos: signPhotoLimit }));
          return;
        }
        faceOf(id).closeNotePanel();
        const from = await showActionGroups<'camera' | 'album'>(
          [
            [
              { value: 'camera', label: text('photoTake') },
              {
                value: 'album',
                label: text('photoChooseFromLibrary'),
                subtitle: text('photoPickMultiple'),
              },
            ],
          ],
          { title: text('addPhotosCount', { photoCount }) },
        );
        // Closing the sheet without a choice adds nothing.
        if (from) await addPhotos(sign, from);
      },
      openPhoto({ id }: SignResult, index: number): void {
        void openPhotoViewer({ readings, signId: id, index, onChanged });
      },
      async showPhotoOptions({ id }: SignResult, photo: SignPhotoRef): Promise<void> {
        sound.mediumHaptic();
        const choice = await showActionGroups<'save' | 'delete'>([
          [
            { value: 'save', label: text('saveToAlbumAction') },
            { value: 'delete', label: text('deleteAction') },
          ],
        ]);
        if (choice === 'save') await saveSignPhotoToGallery(services, photo);
        // Deleting goes through keeping so that the host hears of it; saving to the gallery leaves
        // the readings as they are and doesn't.
        if (choice === 'delete') await keeping(readings.removeSignPhoto(id, photo));
      },
      hideKeepHint(): void {
        // Without this, an old timer could hide a hint that was shown later.
        clearTimeout(hintTimer.current);
        setKeepHintShown(false);
      },
    };
  }, [services, readings, faceOf, onChanged, text]);

  return { actions, isKeepHintShown, pendingPhotos };
}

export type CardActions = ReturnType<typeof useCardActions>['actions'];

/** The same for one sign, as its card calls them. */
export const actionsOnCard = (actions: CardActions, sign: SignResult) => ({
  openNote: () => actions.openNote(sign),
  seal: (actionId: string) => actions.seal(sign, actionId),
  addPhoto: () => void actions.addPhoto(sign),
  openPhoto: (index: number) => actions.openPhoto(sign, index),
  showPhotoOptions: (photo: SignPhotoRef) => void actions.showPhotoOptions(sign, photo),
});
