import type { ContentLanguage } from '#l10n/content-language.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { CastFrame } from './cast-frame.ts';
import type { DrawLabel, PlateLabel, Region } from './plate-labels.ts';
import type { PlateLook, PlatePlace } from './plate-look.ts';
import type { PlateRing } from './plate-rings.ts';
import type { DialRingRadians } from './ring-radians.ts';
import type { DialLight } from './scene-lighting.ts';

export interface CastDialPlate {
  readonly skin: Skin;
  readonly light?: DialLight | undefined;
  readonly ringRadians: DialRingRadians;
  /** The branch and the solar term of the moment, in Simplified Chinese. */
  readonly hourBranch: string;
  readonly termName: string;
  /** The marked one of the sixty names, if any. */
  readonly cycleIndex?: number | undefined;
  readonly signName?: string | undefined;
  readonly language?: ContentLanguage | undefined;
  /** The charge, 0 to 1, and the turns that a full one takes. */
  readonly turnProgress?: number;
  readonly turnScale?: number;
  readonly progressOpacity?: number;
  readonly pressGlow?: number;
  readonly castFrame?: CastFrame | undefined;
  /** Where letters can be seen at all. */
  readonly visibleRegion?: Region | undefined;
}

/** A plate on its way to a canvas. */
export interface PlatePainting {
  readonly pen: Pen;
  readonly place: PlatePlace;
  readonly look: PlateLook;
  readonly plate: CastDialPlate;
  /** Labels made beforehand, and a quicker way to draw them, for a plate in motion. */
  readonly stamps?: {
    readonly labels: (ring: PlateRing) => readonly PlateLabel[];
    readonly draw: DrawLabel;
  };
}
