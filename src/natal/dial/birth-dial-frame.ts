import type { CaptionSegment } from '#l10n/words/date-captions.ts';
import type { RgbTriple } from '#ui/color/rgb-triple.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import type { SkyColors } from '#ui/skin/sky-colors.ts';
import type { PlateLayout, SkyBox } from './dial-layout.ts';
import type { LunarSpan, YearCalendar } from './year-calendar.ts';

/** What the sky painter needs to know. */
export interface SkyScene {
  readonly box: SkyBox;
  readonly palette: SkinScenePalette;
  readonly colors: SkyColors;
  readonly hour: number;
  /** How far the colours of the hour have come, from 0 to 1. */
  readonly daylight: number;
  /** Nothing moves by itself. */
  readonly isStill: boolean;
  readonly seconds: number;
  readonly moon: { readonly phase: number; readonly opacity: number; readonly sunk: number };
  /** The sun's own way, a place where a finger holds it, or no sun. */
  readonly sun: 'onItsWay' | { readonly x: number; readonly y: number } | undefined;
  readonly hourLabels: number;
  /** By double-hour. */
  readonly branchGlows: readonly number[];
  readonly beam: { readonly length: number; readonly strength: number };
  readonly starTurnRadians: number;
  /** By star; all of them are there where nothing is said. */
  readonly stars: readonly number[] | undefined;
}

/** What the plate painter needs to know. */
export interface DialScene {
  readonly layout: PlateLayout;
  /** The edges of the picture, near which everything fades. */
  readonly edges: { readonly left: number; readonly right: number };
  readonly palette: SkinScenePalette;
  /** The light that falls on the plate, and the colour of the far sky. */
  readonly skyTone: RgbTriple;
  readonly sunTint: RgbTriple;
  readonly calendar: YearCalendar;
  readonly spans: readonly LunarSpan[];
  /** The days at the front of the two wheels, with their fractions. */
  readonly solarRotation: number;
  readonly lunarRotation: number;
  readonly moonFlag: boolean;
  readonly readingLevel: number;
  readonly emphasis: number;
  /** From the horizon at 6:00; its light is gone at 0. */
  readonly sun: { readonly radians: number; readonly visibility: number };
  readonly moonAmount: number;
  readonly moonPhase: number;
}

/** A piece of a caption that can change while the others stand still. */
export interface CaptionItem {
  readonly segment: CaptionSegment;
  readonly opacity: number;
  readonly changes: number;
  /** From below: what it says has grown. */
  readonly rises: boolean;
}

export interface CaptionLine {
  readonly items: readonly CaptionItem[];
  /** Its calendar's wheel was turned last. */
  readonly isActive: boolean;
  /** Goes up for a short light. */
  readonly pulses: number;
}

/** One picture of the birth dial. Painters and views read nothing else. */
export interface BirthDialFrame {
  readonly atMs: number;
  readonly sky: SkyScene;
  readonly plate: DialScene;
  readonly background: RgbTriple;
  readonly glowColor: RgbTriple;
  readonly glow: number;
  readonly captions: readonly [solar: CaptionLine, lunar: CaptionLine];
  readonly year: number;
  readonly yearPlace: number;
  /** What steps back while something else is being turned. */
  readonly opacity: {
    readonly captions: number;
    readonly years: number;
    readonly controls: number;
  };
}
