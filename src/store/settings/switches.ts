import type { Listenable, Listener } from '#base/notifier.ts';
import { logSettingChange } from '#base/usage-log.ts';
import { flagIn, type PreferencesStore, setOrRestore } from '#platform/preferences.ts';
import { chosenPreferences } from '../records/chosen-preferences.ts';

interface SwitchSpec {
  readonly key: string;
  /** Each user has one of their own; others belong to the device. */
  readonly isScoped?: boolean;
  /** What the usage log calls it, if it tells of it. */
  readonly logName?: 'ambient_light' | 'coin_shake' | 'haptic';
}

const specs = {
  haptics: { key: chosenPreferences.haptics, isScoped: true, logName: 'haptic' },
  guidance: { key: chosenPreferences.guidance, isScoped: true },
  coinShake: { key: 'tessavel_coin_shake_enabled', logName: 'coin_shake' },
  /** Whether the real sky lights the home screen. */
  ambientLight: { key: 'tessavel_ambient_light_enabled', logName: 'ambient_light' },
  /** Whether the standby desk keeps the screen on. */
  deskAwake: { key: 'lianpan.keepAwake' },
} as const satisfies Readonly<Record<string, SwitchSpec>>;

export type SwitchName = keyof typeof specs;

interface SwitchPlace {
  readonly preferences: PreferencesStore;
  userScopedKey(key: string): string;
}

/** Something that is on unless it was switched off. */
export class SettingSwitch implements Listenable {
  readonly #spec: SwitchSpec;
  readonly #place: SwitchPlace;

  constructor(name: SwitchName, place: SwitchPlace) {
    this.#spec = specs[name];
    this.#place = place;
  }

  get #key(): string {
    const { key, isScoped } = this.#spec;
    return isScoped ? this.#place.userScopedKey(key) : key;
  }

  get isOn(): boolean {
    return flagIn(this.#place.preferences, this.#key) ?? true;
  }

  listen(listener: Listener): () => void {
    let last = this.isOn;
    return this.#place.preferences.changes.listen(() => {
      if (this.isOn === last) return;
      last = this.isOn;
      listener();
    });
  }

  /** Shows at once; false when it could not be stored, and is as it was. */
  async turn(isOn: boolean): Promise<boolean> {
    const { logName } = this.#spec;
    const isStored = await setOrRestore(this.#place.preferences, this.#key, isOn);
    if (isStored && logName) logSettingChange(logName, isOn ? 'on' : 'off');
    return isStored;
  }
}
