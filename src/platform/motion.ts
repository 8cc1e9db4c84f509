import { requestSensorAccess } from './heading.ts';

/** How the user moves the device, without gravity, in metres per second squared. */
export interface MotionSample {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export interface DeviceMotion {
  /** Some phones want to be asked first, inside a tap. False once the user has refused. */
  requestAccess(): Promise<boolean>;
  /** About 50 samples a second. `onUnavailable` is called where there is no such sensor. */
  listen(onSample: (sample: MotionSample) => void, onUnavailable: () => void): () => void;
}

const firstSampleMs = 2000;

export const browserMotion: DeviceMotion = {
  requestAccess: () => requestSensorAccess(globalThis.DeviceMotionEvent),

  listen(onSample, onUnavailable) {
    const silence = setTimeout(onUnavailable, firstSampleMs);
    const read = ({ acceleration }: DeviceMotionEvent) => {
      if (acceleration == null || acceleration.x == null) return;
      clearTimeout(silence);
      onSample({ x: acceleration.x, y: acceleration.y ?? 0, z: acceleration.z ?? 0 });
    };
    window.addEventListener('devicemotion', read);
    return () => {
      clearTimeout(silence);
      window.removeEventListener('devicemotion', read);
    };
  },
};
