import { ArgumentError } from '#base/argument-error.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { type PlacePickResult, placeAfterPick } from '#place/picker/place-field.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { CastInput, Companion } from './cast-input.ts';
import { instantInDoubleHour, momentSnapshotFor } from './cast-moment.ts';
import type { HomeCore } from './home-core.ts';
import type { HomeDay } from './home-day.ts';

/** What people put in before they cast. */
export class HomeInputs {
  readonly #core: HomeCore;
  readonly #day: HomeDay;
  readonly #onUpdate: (part: Partial<CastInput>) => void;

  constructor(core: HomeCore, day: HomeDay, onUpdate: (part: Partial<CastInput>) => void) {
    this.#core = core;
    this.#day = day;
    this.#onUpdate = onUpdate;
  }

  update(part: Partial<CastInput>): void {
    this.#onUpdate(part);
    // A scene that somebody has chosen stays, whatever a hint had asked for.
    this.#core.changeInput('scene' in part ? { ...part, sceneBeforeHint: undefined } : part);
  }

  /** Chosen scenes are remembered for the next time. */
  async chooseScene(scene: string): Promise<void> {
    this.update({ scene });
    await this.#core.services.settings.putSetting('defaultScene', scene);
  }

  chooseCompanion(companion: Companion): void {
    this.update({ companion });
  }

  choosePlace(picked: PlacePickResult): void {
    this.update({ place: placeAfterPick(picked) });
  }

  setTimeMode(timeMode: CastInput['timeMode']): void {
    this.update({ timeMode });
    this.#day.refreshMomentSnapshot();
  }

  /** Another time to cast for: a date and a double-hour of it, 0 for 子. */
  chooseCastTime(date: GregorianDate, branch: number): void {
    const core = this.#core;
    const { settings, platform } = core.services;
    const device = platform.zone;
    try {
      const chosenTimeMs = instantInDoubleHour(date, branch, device);
      const momentSnapshot = momentSnapshotFor(chosenTimeMs, { settings, device, fix: undefined });
      if (!momentSnapshot.lunarDate) throw new ArgumentError('no lunar date');
      this.update({ timeMode: 'chosen', chosenTimeMs });
      core.change({ momentSnapshot });
    } catch (error) {
      console.warn(`Time pick error: ${error}`);
      const isOutOfRange = error instanceof ArgumentError;
      showToast((text) => text(isOutOfRange ? 'dateOutOfRange' : 'changeNotKept'));
    }
  }

  /** The picker was closed without a choice: without an earlier one it is now again. */
  leaveCastTime(): void {
    if (this.#core.now.castInput.chosenTimeMs === undefined) this.setTimeMode('now');
  }
}
