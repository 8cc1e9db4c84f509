import type { FixedMessageKey } from '#l10n/text.ts';
import type { TermSection } from './deep-link.ts';

export const atlasVolumes = ['hexagrams', 'terms', 'natal'] as const;
export type AtlasVolume = (typeof atlasVolumes)[number];

export const volumeTitles: Readonly<Record<AtlasVolume, FixedMessageKey>> = {
  hexagrams: 'allHexagramsTitle',
  terms: 'allSolarTermsTitle',
  natal: 'natalTitle',
};

/** What the atlas is opened with: each leads to its own volume. */
export interface AtlasArgs {
  readonly volume?: AtlasVolume;
  readonly hexagram?: number;
  /** A pair of stem and branch, 0 for 甲子. */
  readonly pair?: number;
  /** Shows what is below the ring at once. */
  readonly showsDetails?: boolean;
}

/** Of a page that was opened from the atlas, or from such a page: it can lead back there. */
export interface FromAtlas {
  readonly fromAtlas?: boolean | undefined;
}

export type HexagramSection = 'yao' | 'relations' | 'met';

export interface HexagramArgs extends FromAtlas {
  /** 1 to 64. */
  readonly number: number;
  readonly section?: HexagramSection;
  /** Lines that light up for a moment, from 1, the bottom line. */
  readonly litLines?: readonly number[];
}

export interface TermArgs extends FromAtlas {
  /** 0 for 立春. */
  readonly term: number;
  /** Left out, the term is that of the present solar year. */
  readonly year?: number;
  readonly section?: TermSection;
  /** Where the dial stood that led here, in degrees: the page's ring turns home from there. */
  readonly ringAngle?: number;
}

/** A nayin from 0 to 29, a branch from 0 to 11, or a star from 1 to 9. */
export interface NatalFocus {
  readonly kind: 'nayin' | 'branch' | 'star';
  readonly index: number;
}

export interface NatalEntryArgs extends FromAtlas {
  readonly focus: NatalFocus;
}
