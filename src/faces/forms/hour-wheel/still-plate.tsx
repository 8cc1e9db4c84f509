/*
 * Paints the dial plate and its lighting into a square canvas. The painter is kept between renders
 * and replaced when the skin, the side, the text in drawnFrom or one of the two texture revisions
 * changes; a new painter is what makes the plate get drawn again.
 */
import { useMemo } from 'react';
import { branches } from '#calendar/sexagenary.ts';
import { paintCastDialPlate } from '#casting/painters/cast-dial-plate.ts';
import { paintPlateLighting } from '#casting/painters/plate-lighting.ts';
import type { DialRingRadians } from '#casting/painters/ring-radians.ts';
import { sceneLightingFor, skinLightPreset } from '#casting/painters/scene-lighting.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import type { DeskFrame } from '#services/desk-frame.ts';
import { Painted } from '#ui/icons/painted.tsx';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useTextLanguage } from '#ui/text/use-text-language.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import { useValue } from '#ui/use-value.ts';

interface StillPlateProps {
  readonly frame: DeskFrame;
  readonly side: number;
  readonly rings: DialRingRadians;
}

/** The plate of the home screen, which nobody turns here. */
export function StillPlate({ frame, side, rings }: StillPlateProps) {
  const language = contentLanguageOf(useTextLanguage());
  // The painter doesn't read this string. It is a dependency so that glyphs or paper grain
  // arriving later lead to another painting.
  const arrived = `${useValue(glyphCacheGeneration)} ${useValue(paperGrainRevision)}`;
  const { skin, moment } = frame;
  const { pillars, termStatus } = moment;
  // Compared as text because the rings come as a new array at each render, which would never equal
  // the last one by identity.
  const drawnFrom = JSON.stringify([rings, pillars.hourBranch, termStatus.current, language]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: drawn anew only when it looks different
  const paint = useMemo(() => {
    const { dialLight: light } = sceneLightingFor(undefined, skin);
    return (pen: Pen) => {
      const size = { width: side, height: side };
      paintCastDialPlate(pen, size, {
        skin,
        light,
        language,
        ringRadians: rings,
        hourBranch: branches[pillars.hourBranch]!,
        termName: termStatus.current,
        cycleIndex: pillars.dayPair.index,
      });
      const preset = skinLightPreset(skin);
      // The lighting goes over the finished plate, so it must come second. The pixel ratio is read
      // at the time of painting.
      paintPlateLighting(pen, size, { light, preset, pixelRatio: devicePixelRatio });
    };
  }, [skin, side, drawnFrom, arrived]);
  return <Painted width={side} height={side} paint={paint} />;
}
