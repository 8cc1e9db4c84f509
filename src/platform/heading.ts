/** One reading of the compass, with what the device tells of it. */
export interface HeadingEvent {
  /** The device has no compass that can be used. */
  readonly unavailable?: boolean;
  /** Where the phone faces, in degrees clockwise from magnetic north. */
  readonly magnetic?: number;
  /** In degrees; negative where the device can't tell. */
  readonly accuracy?: number;
  /** From 0, unreliable, to 3. */
  readonly accuracyLevel?: number;
}

export interface DeviceHeading {
  /** Some phones want to be asked first, inside a tap. False once the user has refused. */
  requestAccess(): Promise<boolean>;
  listen(onEvent: (event: HeadingEvent) => void): () => void;
}

interface OrientationEvent extends DeviceOrientationEvent {
  readonly webkitCompassHeading?: number;
  readonly webkitCompassAccuracy?: number;
}

/** A computer without a compass says nothing at all, or once that it has no angle. */
const firstAngleMs = 1900;

const sin = (degrees: number) => Math.sin((degrees * Math.PI) / 180);
const cos = (degrees: number) => Math.cos((degrees * Math.PI) / 180);
const wrap = (degrees: number) => ((degrees % 360) + 360) % 360;

/**
 * Where a phone faces that is turned by these angles, in degrees clockwise from north. The lower
 * edge of its screen lies across that direction, whether it lies flat or is held upright.
 */
function facingDegrees(alpha: number, beta: number, gamma: number, screenAngle: number): number {
  // The phone's own right and top edge, eastward and northward.
  const right = {
    east: cos(alpha) * cos(gamma) - sin(alpha) * sin(beta) * sin(gamma),
    north: sin(alpha) * cos(gamma) + cos(alpha) * sin(beta) * sin(gamma),
  };
  const top = { east: -sin(alpha) * cos(beta), north: cos(alpha) * cos(beta) };
  const edge = {
    east: right.east * cos(screenAngle) - top.east * sin(screenAngle),
    north: right.north * cos(screenAngle) - top.north * sin(screenAngle),
  };
  return wrap((Math.atan2(-edge.north, edge.east) * 180) / Math.PI);
}

export function headingEventOf(
  event: Partial<OrientationEvent>,
  screenAngle: number,
): HeadingEvent | undefined {
  const { webkitCompassHeading: compass, webkitCompassAccuracy, alpha, beta, gamma } = event;
  if (typeof compass === 'number') {
    const magnetic = wrap(compass + screenAngle);
    return webkitCompassAccuracy === undefined
      ? { magnetic }
      : { magnetic, accuracy: webkitCompassAccuracy };
  }
  if (!event.absolute || typeof alpha !== 'number') return undefined;
  return { magnetic: facingDegrees(alpha, beta ?? 0, gamma ?? 0, screenAngle) };
}

/** Asks for a sensor where the browser wants that; elsewhere there is nothing to ask. */
export async function requestSensorAccess(sensorEvent: unknown): Promise<boolean> {
  const ask = (sensorEvent as { requestPermission?: () => Promise<PermissionState> } | undefined)
    ?.requestPermission;
  if (ask === undefined) return true;
  try {
    return (await ask.call(sensorEvent)) === 'granted';
  } catch {
    return false;
  }
}

export const browserHeading: DeviceHeading = {
  requestAccess: () => requestSensorAccess(globalThis.DeviceOrientationEvent),

  listen(onEvent) {
    const silence = setTimeout(() => onEvent({ unavailable: true }), firstAngleMs);
    const read = (event: Event) => {
      const reading = headingEventOf(event as OrientationEvent, screen.orientation?.angle ?? 0);
      if (reading === undefined) return;
      clearTimeout(silence);
      onEvent(reading);
    };
    // Where both come, only one of them is absolute.
    const kinds = ['deviceorientationabsolute', 'deviceorientation'];
    for (const kind of kinds) window.addEventListener(kind, read);
    return () => {
      clearTimeout(silence);
      for (const kind of kinds) window.removeEventListener(kind, read);
    };
  },
};
