import type { MomentSnapshot } from '#calendar/moment.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import type { Skin } from '#ui/skin/skins.ts';

/** Facts by name, perhaps made elsewhere: whoever reads one checks it first. */
export type DeskContent = Readonly<Record<string, unknown>>;

/** What the home page knows of the present. */
export interface DeskMoment {
  readonly instantMs: number;
  readonly moment: MomentSnapshot;
  /** "sign", the sign of the day, and "place" with "lat" and "lon" in degrees. */
  readonly content: DeskContent | undefined;
  readonly fix: LocationFix | undefined;
}

/** All that a face of the standby desk is drawn from. */
export interface DeskFrame extends DeskMoment {
  readonly skin: Skin;
  /** Nothing on it moves by itself. */
  readonly isStill: boolean;
}
