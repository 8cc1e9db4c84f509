import { hourBranchOf } from '#calendar/double-hours.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';
import type { BirthDialState } from '../dial/birth-dial-state.ts';
import type { SceneClock } from '../dial/scene-clock.ts';
import type { NatalDraft } from '../natal-draft.ts';

/**
 * Takes over what is set on a dial that knows exact times. An hour that is kept without its minute
 * stays for as long as the dial shows the same double-hour.
 */
export function takeFromDial(
  draft: NatalDraft,
  { selection, exactMinute }: Pick<BirthDialState, 'selection' | 'exactMinute'>,
  kept: NatalEntry | undefined,
): void {
  const { hour } = selection;
  if (hour !== undefined && exactMinute !== undefined) {
    draft.setDialSelection(selection, { minute: exactMinute % 60 });
    return;
  }
  const keptHour = kept?.minute === undefined ? kept?.hour : undefined;
  const isSame =
    hour !== undefined && keptHour !== undefined && hourBranchOf(keptHour) === hourBranchOf(hour);
  const selected = isSame ? { ...selection, hour: keptHour } : selection;
  draft.setDialSelection(selected, { clearMinute: true });
}

/** Keeps a draft at what the user sets on the dial. */
export const followExactDial = (
  draft: NatalDraft,
  clock: SceneClock,
  kept: NatalEntry | undefined,
): (() => void) =>
  clock.frames.listen(() => {
    if (clock.dial.isTouched) takeFromDial(draft, clock.dial, kept);
  });
