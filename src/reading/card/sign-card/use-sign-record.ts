/*
 * Collects what the user has added to a sign into one plain object read from the readings store.
 * The function reads everything anew on each call; the hook calls it on each render, renders again
 * on news from the readings, and hands on the earlier object while the contents are equal, so
 * memos that depend on it hold.
 */
import { useMemo } from 'react';
import type { AppLanguage } from '#l10n/app-language.ts';
import { useServices } from '#services/use-services.ts';
import type { ActionLibrary } from '#signs/engine/content-libraries.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { useListenable } from '#ui/use-value.ts';
import type { BackAction } from '../drawing/back-layout.ts';

export interface SignRecord {
  readonly note: string;
  readonly photos: readonly SignPhotoRef[];
  readonly actions: readonly BackAction[];
  readonly isKept: boolean;
}

export const signRecordOf = (
  readings: ScopeReadings,
  sign: SignResult,
  language: AppLanguage,
  library: ActionLibrary | undefined,
): SignRecord => ({
  note: readings.entryNoteBody(sign.id),
  photos: readings.signPhotoRefs(sign.id),
  actions: sign.content.actions.map((action) => ({
    id: action.id,
    text: localizedPromptText(language, action, sign, library),
    isSealed: readings.actionCompletion(sign.id, action.id).completed,
  })),
  isKept: readings.isSignFavorite(sign.id),
});

/** What the user has put to a sign; the same object until something of it changes. */
export function useSignRecord(readings: ScopeReadings, sign: SignResult): SignRecord {
  const services = useServices();
  // The record is read through plain method calls, which don't tell React of a change; this does.
  useListenable(services.readings.changes);
  const language = useUiLanguage();
  const { library } = services.readings.repository.libraries.value;
  const record = signRecordOf(readings, sign, language, library);
  // Equality is that of the JSON text, so a record may only hold what JSON writes out. A new field
  // that it drops, such as a function, could change unnoticed.
  const known = JSON.stringify(record);
  // biome-ignore lint/correctness/useExhaustiveDependencies: equal contents are the same record
  return useMemo(() => record, [known]);
}
