import { hasBeenTouched } from './touches.ts';

export type HapticPulse = 'selection' | 'light' | 'medium' | 'heavy';

export interface Haptics {
  /** Does nothing where the device can't vibrate. */
  pulse(kind: HapticPulse): void;
}

export const canVibrate = (): boolean => typeof globalThis.navigator?.vibrate === 'function';

/** A browser sets only how long a motor runs; its inertia turns that into strength. */
const pulseMs: Record<HapticPulse, number> = { selection: 8, light: 12, medium: 20, heavy: 35 };

export const browserHaptics: Haptics = {
  pulse(kind) {
    if (hasBeenTouched()) navigator.vibrate?.(pulseMs[kind]);
  },
};
