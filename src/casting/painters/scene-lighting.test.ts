/*
 * Checks sceneLightingFor from outside, with made-up skies on the ink skin, whose gain of 1 keeps
 * the expected numbers easy to derive. The cases go from no sky through sun and moon to high
 * contrast.
 */
import { describe, expect, it } from 'vitest';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { sceneLightingFor } from './scene-lighting.ts';

const ink = skinNamed('ink');
/**
 * Below the horizon, so that at night the light goes to its fixed moonless place.
 */
const noMoon = { moonAltitude: -20, moonAzimuth: 0, moonIllumination: 0 };
const sky = (sunAltitude: number, sunAzimuth: number, moon = noMoon): AmbientSky => ({
  sunAltitude,
  sunAzimuth,
  isAfternoon: sunAzimuth > 180,
  ...moon,
});

describe('the light of the sky', () => {
  it('is plain without a sky', () => {
    const { background, castLight, dialLight } = sceneLightingFor(undefined, ink);
    expect([background, castLight.lit, dialLight]).toEqual([ink.paper, false, undefined]);
  });

  it('comes from the side of the sun: south is at the top of the plate, east on the left', () => {
    // Azimuth 90 becomes 270 clockwise from south at the top, and its sine is -1: left.
    const east = sceneLightingFor(sky(3, 90), ink).castLight.direction;
    expect([east.x, east.y]).toEqual([expect.closeTo(-1), expect.closeTo(0)]);
    const south = sceneLightingFor(sky(60, 180), ink).castLight.direction;
    expect([south.x, south.y]).toEqual([expect.closeTo(0), expect.closeTo(-1)]);
  });

  it.each([
    ['on the horizon', 0, { shadowOffset: 30, shadowBlur: 38, shadowSpread: 18, shadowOpacity: 0 }],
    [
      'high',
      45,
      { shadowOffset: 15.86, shadowBlur: 30.93, shadowSpread: 13.76, shadowOpacity: 0.4 },
    ],
  ])('throws shadows as long as the sun is low: %s', (_, altitude, expected) => {
    // At 45 degrees the height is 0.707, so the offset is 30 - 20 * 0.707 = 15.86. On the horizon
    // the sun's share of the shadow is 0, hence no opacity.
    const { castLight } = sceneLightingFor(sky(altitude, 90), ink);
    for (const [name, value] of Object.entries(expected))
      expect(castLight[name as keyof typeof expected]).toBeCloseTo(value, 1);
  });

  it('turns to the moon by night, and to its own place without one', () => {
    const moon = { moonAltitude: 30, moonAzimuth: 90, moonIllumination: 12 };
    // At -18 degrees night is exactly 1, so the sun's azimuth of 300 no longer counts.
    const moonlit = sceneLightingFor(sky(-18, 300, moon), ink);
    expect(moonlit.castLight.direction.x).toBeCloseTo(-1);
    expect(moonlit.castLight).toMatchObject({ shadowOffset: 12, shadowBlur: 34 });
    // Illumination 12 / 20 = 0.6, times 0.3, plus 0.08.
    expect(moonlit.dialLight?.shading).toBeCloseTo(0.26);
    const moonless = sceneLightingFor(sky(-40, 300), ink);
    expect(moonless.dialLight?.radians).toBeCloseTo((320 * Math.PI) / 180);
  });

  it('leaves the plate unlit under high contrast', () => {
    const { background, castLight, dialLight } = sceneLightingFor(sky(30, 120), ink, {
      highContrast: true,
    });
    expect([background, castLight.lit]).toEqual([ink.paper, false]);
    expect(dialLight).toMatchObject({
      lit: false,

      skyTint: undefined,
      glint: 0,
    });
  });
});
