/*
 * Pins down colours, skins and skies at the points where they turn: rounding, the middle of a
 * fade, midnight and the ends of the sun's ramp. Ink and paper serve as the dark and the light
 * side of the fades. Several expected numbers follow from the tables in skins.ts and
 * sky-colors.ts, so a changed table entry can call for a change here.
 */
import { describe, expect, it } from 'vitest';
import {
  contrastRatio,
  mixOklab,
  parseHexColor,
  relativeLuminance,
  toOklab,
  withOpacity,
} from '../color/rgb-triple.ts';
import { skinControlPalette } from './control-palette.ts';
import { panelColorsForSkin } from './panel-colors.ts';
import { skinScenePalette } from './scene-palette.ts';
import { skinProperties } from './skin-css.ts';
import { skinTones } from './skin-tones.ts';
import { baseSkinKind, blendSkins, skinNamed } from './skins.ts';
import { skyAtHour, skyNearHour, sunLightAt } from './sky-colors.ts';

const ink = skinNamed('ink');
const paper = skinNamed('paper');

describe('colours', () => {
  it('reads short and long forms and refuses anything else', () => {
    expect(parseHexColor('#fff')).toEqual({ red: 255, green: 255, blue: 255 });
    expect(parseHexColor('#1b203080')).toEqual({ red: 27, green: 32, blue: 48 });
    expect(() => parseHexColor('#12345')).toThrow(RangeError);
    expect(() => parseHexColor('#zzzzzz')).toThrow(RangeError);
  });

  it('mixes by sight, not by numbers', () => {
    const [lightness] = toOklab({ red: 255, green: 0, blue: 0 });
    expect(lightness).toBeCloseTo(0.628, 3);
    // Averaging the channels of blue and yellow would give a grey of 127.5 each, with a luminance
    // near 0.21, so the bound of 0.25 tells the two ways of mixing apart.
    const middle = mixOklab(parseHexColor('#0000ff'), parseHexColor('#ffff00'), 0.5);
    expect(relativeLuminance(middle)).toBeGreaterThan(0.25);
  });

  it('cuts fractions off when a colour is painted', () => {
    // 254.9 ends as 0xfe and 12.99 as 0x0c, while the opacity of 1.5 is held at 0xff.
    expect(withOpacity({ red: 254.9, green: 0.4, blue: 12.99 }, 1.5)).toBe(0xfffe000c);
  });

  it('knows the widest contrast', () => {
    expect(contrastRatio(parseHexColor('#fff'), parseHexColor('#000'))).toBeCloseTo(21);
  });
});

describe('skins', () => {
  it('changes its kind half way and keeps the aim', () => {
    const early = blendSkins(ink, paper, 0.4);
    expect(early.kind).toBe('ink');
    expect(baseSkinKind(early)).toBe('paper');
    // toBe asks for the very same object, so the scene palette must not be built anew for a step
    // of the fade.
    expect(skinScenePalette(early)).toBe(skinScenePalette(paper));
  });

  it('blends panels and controls with their skin', () => {
    const half = blendSkins(ink, paper, 0.5);
    expect(panelColorsForSkin(half).dark).toBe(false);
    expect(skinControlPalette(half).light).toBe(true);
    expect(panelColorsForSkin(half).accent).toBe(0xffc0a263);
  });

  it('goes on from the colours that show when it is changed again', () => {
    const half = blendSkins(ink, paper, 0.5);
    // A share this small moves no channel by a whole step, so a jump back to plain ink or paper
    // would show up as a difference.
    const next = blendSkins(half, skinNamed('azure'), 0.0001);
    const colors = ({ '--on-light': _, ...rest }: Readonly<Record<string, string>>) => rest;
    expect(colors(skinProperties(next))).toEqual(colors(skinProperties(half)));
  });

  it('takes muted text from the skin on dark ground, from the ink on light ground', () => {
    expect(skinTones(ink).mutedTextColor).toBe(ink.inkSecondary);
    expect(skinTones(paper).mutedTextColor).toBe(0x9e2c2721);
  });
});

describe('sky', () => {
  it('has no seam at midnight', () => {
    expect(skyAtHour(-1)).toEqual(skyAtHour(23));
    expect(skyAtHour(24)).toEqual(skyAtHour(0));
    expect(skyAtHour(23.999).stars).toBeCloseTo(1, 3);
  });

  it('snaps to even hours', () => {
    expect(skyNearHour(4.9)).toMatchObject({ hour: 4 });
    expect(skyNearHour(5)).toMatchObject({ hour: 6 });
    expect(skyNearHour(23.5)).toMatchObject({ hour: 0 });
  });

  it.each([
    [100, 1],
    [0, 0.7],
    [1, 0.77],
    [-30, 0.14],
  ])('a sun at %i degrees shines with %f', (altitude, intensity) => {
    // At 1 degree the sun is half way between the stops at 2 and 0 degrees: (0.84 + 0.7) / 2 =
    // 0.77. 100 and -30 lie outside the ramp and take its end stops.
    expect(sunLightAt(altitude).intensity).toBeCloseTo(intensity);
  });
});
