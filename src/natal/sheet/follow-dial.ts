import { hourBranchOf } from '#calendar/double-hours.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';
import type { SceneClock } from '../dial/scene-clock.ts';
import type { NatalDraft } from '../natal-draft.ts';

/**
 * Lets a draft have what the user sets on a dial. The dial knows only double-hours: an hour that is
 * kept more exactly stays for as long as it lies in the same one.
 */
export function followDial(
  draft: NatalDraft,
  clock: SceneClock,
  kept: NatalEntry | undefined,
): () => void {
  return clock.frames.listen(() => {
    const { dial } = clock;
    if (!dial.isTouched) return;
    const { hour, ...date } = dial.selection;
    const isSame =
      hour !== undefined &&
      kept?.hour !== undefined &&
      hourBranchOf(kept.hour) === hourBranchOf(hour);
    if (isSame) draft.setDialSelection({ ...date, hour: kept.hour }, { minute: kept.minute });
    else draft.setDialSelection({ ...date, hour });
  });
}
