import type { MomentSnapshot } from '#calendar/moment.ts';
import type { OffsetAt } from '#calendar/solar-terms.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import type { Skin } from '#ui/skin/skins.ts';

/** Facts by name, perhaps made elsewhere: whoever reads one checks it first. */
export type DeskContent = Readonly<Record<string, unknown>>;

/** What the home page writes there. */
export interface ToldByHome {
  /** That of the day, with the number of its hexagram. */
  readonly sign?: { readonly id: string; readonly hexagram: number };
  /** In degrees, north and east positive. */
  readonly place?: { readonly source: string; readonly lat: number; readonly lon: number };
}

/** What the home page knows of the present. */
export interface DeskMoment {
  readonly instantMs: number;
  readonly moment: MomentSnapshot;
  /** Of the same clock at other times of the year. */
  readonly offsetAt?: OffsetAt;
  readonly content: DeskContent | undefined;
  readonly fix: LocationFix | undefined;
}

/** All that a face of the standby desk is drawn from. */
export interface DeskFrame extends DeskMoment {
  readonly skin: Skin;
  /** Nothing on it moves by itself. */
  readonly isStill: boolean;
}
