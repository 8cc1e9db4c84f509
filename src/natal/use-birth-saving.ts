import { useRef, useState } from 'react';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { playSettleCue } from '#ui/sound/play-cues.ts';
import { useValue } from '#ui/use-value.ts';
import type { SceneClock } from './dial/scene-clock.ts';
import type { NatalDraft } from './natal-draft.ts';

/** Lets a birth be kept as it is, or will come to rest, on the dial that the draft follows. */
export function useBirthSaving(clock: SceneClock, draft: NatalDraft, onKept: () => void) {
  const { sound, touchpoints } = useServices();
  const { isSettled, isTouched } = useValue(clock.status);
  const [isSaving, setSaving] = useState(false);
  const isBusy = useRef(false);
  // A turning dial always has a possible date; only where it rests is worth a chart.
  const canSave = !isSaving && ((isTouched && !isSettled) || draft.chart !== undefined);

  async function save(): Promise<void> {
    if (isBusy.current) return;
    clock.finish();
    if (!draft.chart) return;
    isBusy.current = true;
    setSaving(true);
    const isKept = await keepChange(draft.save());
    isBusy.current = false;
    if (isKept) {
      playSettleCue(sound);
      onKept();
      touchpoints?.reviews.scheduleAfterBirthSaved();
    } else setSaving(false);
  }

  return { canSave, save: () => void save() };
}
