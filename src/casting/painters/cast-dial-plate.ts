/*
 * Paints the round plate of the cast onto a canvas, whole or one layer at a time. Each call
 * gathers pen, place, look and plate into one painting, which the painters below hand on to each
 * other. They work from the outside in and from the ground up: body, outer rings, veil, innermost
 * ring, hub. Radii and offsets are given in plate units and scaled by the place's unit, while line
 * widths follow its stroke. Several steps are exported, so the order kept here is also the one
 * that other callers of single steps have to keep.
 */
import { clamp } from '#base/numbers.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { alphaOf, atOpacity, type Color, cssColor, mixColors } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { checkGlyphCacheLocale, letterChanges } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedRadialGradient } from '#ui/texture/shaders.ts';
import {
  castHexagramName,
  paintCentreGlow,
  paintLinePositions,
  paintTrigramEmphasis,
  paintVeil,
} from './cast-lines.ts';
import { type PlateLabel, paintCentredText, paintLabels, ringLabels } from './plate-labels.ts';
import {
  fillCircle,
  litStyle,
  type PlateLook,
  type PlatePlace,
  plateLookOf,
  platePlaceIn,
  strokeCircle,
  strokeLitCircle,
  tinted,
} from './plate-look.ts';
import type { CastDialPlate, PlatePainting as Painting } from './plate-painting.ts';
import {
  hubRadius,
  type PlateRing,
  plateRing,
  plateRings,
  plateUnits,
  type RingIndex,
} from './plate-rings.ts';

/**
 * Canvas angles begin at the right and grow clockwise, so a quarter turn back is straight up.
 */
const top = -Math.PI / 2;
const fullTurn = 2 * Math.PI;
const black: Color = 0xff000000;

/**
 * The plate whole or in layers: `base`, one `ring` and `core` turn by themselves; `stage` is what
 * moves above the rest during a cast.
 */
export type PlateLayer = 'all' | 'base' | 'core' | 'ring' | 'stage';

/**
 * Without options the whole plate is painted; ringIndex is read for the layer `ring` alone.
 */
export interface PaintPlateOptions {
  readonly layer?: PlateLayer;
  /** Which ring the layer `ring` is. */
  readonly ringIndex?: RingIndex;
}

export function paintCastDialPlate(
  pen: Pen,
  size: Size,
  plate: CastDialPlate,
  { layer = 'all', ringIndex = 0 }: PaintPlateOptions = {},
): void {
  // A size without area, as before the first layout, paints nothing and spares the steps below a
  // scale of zero.
  if (Math.min(size.width, size.height) <= 0) return;
  checkGlyphCacheLocale();
  const look = plateLookOf(plate.skin, plate.light);
  const painting: Painting = { pen, place: platePlaceIn(size), look, plate };
  switch (layer) {
    case 'base':
      paintBody(painting);
      return;
    case 'ring':
      paintRing(painting, plateRing(ringIndex));
      return;
    case 'core':
      paintHub(painting);
      return;
    case 'stage':
      // Without a cast frame nothing moves above the rest, so this layer stays empty.
      if (plate.castFrame) paintCore(painting);
      return;
    case 'all':
      paintBody(painting);
      // Ring 0 is left out because paintCore paints it, after the veil. Painted here as well, its
      // half-transparent band and lines would be laid on twice.
      for (const ring of plateRings) if (ring.index > 0) paintRing(painting, ring);
      paintCore(painting);
  }
}

/**
 * The order matters during a cast: emphasis and veil go over what is already painted, then ring 0
 * and the hub go on top, so the veil doesn't dim them.
 */
export function paintCore(painting: Painting): void {
  const { castFrame, visibleRegion } = painting.plate;
  if (castFrame) {
    paintTrigramEmphasis(painting, castFrame);
    paintVeil(painting, castFrame, visibleRegion);
  }
  const ring = plateRing(0);
  // In motion, the ground of the ring is in a picture already.
  if (!painting.stamps) paintRingGround(painting, ring);
  paintRingMarks(painting, ring);
  paintHub(painting);
}

/** The bronze disc, its rim and the two lines along it. */
export function paintBody({ pen, place, look }: Painting): void {
  const { centre, unit } = place;
  const { skin, dark, light, shading } = look;
  const radius = plateUnits * unit;
  // The light's angle counts from the top: at 0 radians the sine is 0 and the negated cosine -1,
  // which moves the bright spot straight up by centreOffset. Without a light it sits at the upper
  // left.
  const towards = light
    ? {
        x: Math.sin(light.radians) * light.centreOffset,
        y: -Math.cos(light.radians) * light.centreOffset,
      }
    : { x: -0.35, y: -0.4 };
  const focus = { x: centre.x + towards.x * radius, y: centre.y + towards.y * radius };
  const body = cachedRadialGradient(
    centre,
    2 * radius,
    [
      [0, tinted(look, skin.panel, 0.1)],
      [0.6, tinted(look, mixColors(skin.panel, skin.shade, 0.61), 0.1)],
      [1, tinted(look, skin.shade, 0.1)],
    ],
    { focus },
  );
  fillCircle(pen, centre, radius, body);
  // The rim from here on is a stack of thin circles over the filled disc, so the fill has to come
  // first.
  strokeCircle(pen, place, 488, 4, cssColor(tinted(look, skin.rim, 0.08)));
  strokeLitCircle(pen, place, look, 491, {
    colour: black,
    width: 1,
    from: dark ? 0.7 : 0.25,
    to: dark ? 0.35 : 0.1,
  });
  strokeLitCircle(pen, place, look, 485.5, {
    colour: look.sheen,
    width: 1.2,
    from: dark ? 0.08 : 0.5,
    to: dark ? 0.8 * shading + 0.08 : 0.95,
    exponent: 2,
  });
  strokeCircle(pen, place, 482, 1.2, cssColor(atOpacity(skin.accent, 0.55)));
  strokeCircle(pen, place, 474, 0.6, cssColor(atOpacity(skin.accent, 0.2)));
}

function paintRing(painting: Painting, ring: PlateRing): void {
  paintRingGround(painting, ring);
  paintRingMarks(painting, ring);
}

/** What of a ring stays where it is when the ring turns. */
export function paintRingGround({ pen, place, look }: Painting, ring: PlateRing): void {
  if (ring.band) paintBand(pen, place, look, ring.band);
  if (ring.closing)
    strokeCircle(pen, place, ring.closing, 0.8, cssColor(atOpacity(look.skin.accent, 0.35)));
}

function paintBand(
  pen: Pen,
  place: PlatePlace,
  look: PlateLook,
  { outer, inner }: { readonly outer: number; readonly inner: number },
): void {
  const { centre, unit } = place;
  const { dark, light, shading } = look;
  pen.beginPath();
  pen.arc(centre.x, centre.y, outer * unit, 0, fullTurn);
  // The inner circle runs the other way round, which cuts it out of the filled area. Run in the
  // same direction, both would fill as one solid disc.
  pen.arc(centre.x, centre.y, inner * unit, 0, fullTurn, true);
  pen.fillStyle = dark ? 'rgb(0 0 0 / 0.2784)' : 'rgb(120 95 60 / 0.075)';
  pen.fill();
  strokeLitCircle(pen, place, look, outer, {
    colour: black,
    width: 1,
    from: dark ? (light?.lit ? 0.62 : 0.5) : 0.26,
    to: dark ? (light?.lit ? 0.3 : 0.5) : 0.18,
  });
  // The least strength of the lit inner edge; shading adds to it. On a dark plate with shading 1
  // the edge runs from 0.05 to 0.47, and with shading 0 it is even all round.
  const faint = dark ? 0.05 : 0.55;
  strokeLitCircle(pen, place, look, inner, {
    colour: look.sheen,
    width: 0.75,
    from: faint,
    to: shading * (dark ? 0.42 : 0.4) + faint,
    exponent: 2,
  });
}

/**
 * The angles are stored from the outermost ring inwards: ring 5 reads entry 0 and ring 0 reads
 * entry 5. Ring 0 also takes on the rotation of a running cast.
 */
const angleOfRing = ({ ringRadians, castFrame }: CastDialPlate, { index }: PlateRing): number =>
  ringRadians[5 - index]! + (index === 0 ? (castFrame?.rotation ?? 0) : 0);

/**
 * What is current on a ring, for its labels to stand out: rings 5, 3 and 2 have something to mark,
 * the others get undefined.
 */
function markedOn({ hourBranch, termName, cycleIndex }: CastDialPlate, { index }: PlateRing) {
  if (index === 5) return termName;
  if (index === 3) return cycleIndex;
  return index === 2 ? hourBranch : undefined;
}

/**
 * Also the fallback of paintRingMarks when the painting brings no stamps with labels of their own.
 */
export const labelsOf = (
  { skin, dark }: PlateLook,
  plate: CastDialPlate,
  ring: PlateRing,
): readonly PlateLabel[] =>
  ringLabels(ring, { skin, dark, language: plate.language, marked: markedOn(plate, ring) });

/** Ticks and letters: what turns. */
export function paintRingMarks(painting: Painting, ring: PlateRing): void {
  const { pen, place, look, plate, stamps } = painting;
  paintTicks(painting, ring);
  // During a cast the positions of the lines take the place of the letters on ring 0. Its ticks
  // are painted before this and stay.
  if (ring.index === 0 && plate.castFrame) {
    paintLinePositions(painting, plate.castFrame, 'ring');
    return;
  }
  const labels = stamps?.labels(ring) ?? labelsOf(look, plate, ring);
  const region = plate.visibleRegion;
  // The cast's rotation needn't be added as in angleOfRing: with a cast frame, ring 0 has returned
  // above, and the other rings don't have it.
  const angle = plate.ringRadians[5 - ring.index]!;
  paintLabels(pen, place, look, ring, labels, angle, { region, draw: stamps?.draw });
}

/** Engraved between the letters: a dark line with a lit edge beside it. */
function paintTicks({ pen, place, look, plate }: Painting, ring: PlateRing): void {
  const { ticks, labels } = ring;
  const { centre, unit, stroke } = place;
  const { dark, shading, skin, sheen: colour } = look;
  const angle = angleOfRing(plate, ring);
  const [outer, inner] = [ticks.outer * unit, ticks.inner * unit];
  // Lays all ticks into one path, shifted sideways by `aside` at a right angle to each tick. For a
  // tick that points straight up the shift goes to the right.
  const trace = (aside: number) => {
    pen.beginPath();
    for (let index = 0; index < labels.length; index++) {
      // The half step puts a tick midway between two labels: with 12 labels the first lies 15
      // degrees past the top, the next at 45.
      const towards = angle + top + ((index + 0.5) * fullTurn) / labels.length;
      const [x, y] = [Math.cos(towards), Math.sin(towards)];
      const [left, over] = [centre.x - y * aside, centre.y + x * aside];
      pen.moveTo(left + x * outer, over + y * outer);
      pen.lineTo(left + x * inner, over + y * inner);
    }
  };
  pen.lineWidth = ticks.width * stroke;
  // The lit edge is stroked first, so that the accent line lies over it where the two overlap.
  // Each trace begins a new path, or the second stroke would colour the edge again.
  trace(0.7 * stroke);
  pen.strokeStyle = litStyle(
    pen,
    place,
    look,
    dark
      ? { colour, from: 0.03 * shading, to: 0.3 * shading, exponent: 2 }
      : { colour, from: 0.5, to: 0.95 },
  );
  pen.stroke();
  trace(0);
  pen.strokeStyle = cssColor(atOpacity(skin.accent, ticks.opacity));
  pen.stroke();
}

/**
 * Takes a share away from the alpha a colour already has: alpha 0.8 with share 0.25 leaves 0.6. A
 * share of 0 or less changes nothing.
 */
const fadeColor = (colour: Color, share: number): Color =>
  share <= 0 ? colour : atOpacity(colour, alphaOf(colour) * (1 - share));

/** The middle with its two words, the cross, the pointer and the arc of the charge. */
function paintHub(painting: Painting): void {
  // The face comes first because its disc would otherwise be filled over the inner arms of the
  // cross. The rim comes before the charge, whose first arc runs along the same circle.
  paintHubFace(painting);
  paintCross(painting);
  paintPointer(painting);
  paintRim(painting);
  paintCharge(painting);
}

/**
 * Built up from the ground: the glow of a press tints the disc but not the figure of the cast, and
 * the words are written last, over everything else.
 */
export function paintHubFace(painting: Painting): void {
  const { pen, place, look, plate } = painting;
  const { castFrame } = plate;
  paintHubDisc(painting);
  paintPressGlow(painting);
  if (castFrame) {
    paintCentreGlow(painting, castFrame);
    paintLinePositions(painting, castFrame, 'stacked');
  }
  strokeCircle(pen, place, hubRadius, 1, cssColor(atOpacity(look.skin.accent, 0.5)));
  paintHeart(painting);
}

export function paintRim({ pen, place, look }: Painting): void {
  strokeCircle(pen, place, plateUnits, 3, cssColor(atOpacity(look.skin.accentBright, 0.18)));
}

export function paintPressGlow({ pen, place, look, plate }: Painting): void {
  const { pressGlow = 0 } = plate;
  // The glow's strength is used directly as its opacity, and absent counts as 0.
  if (pressGlow <= 0) return;
  const glow = cssColor(atOpacity(look.skin.accent, pressGlow));
  fillCircle(pen, place.centre, hubRadius * place.unit, glow);
}

function paintHubDisc({ pen, place, look }: Painting): void {
  const { centre, unit } = place;
  const { skin, dark } = look;
  const radius = hubRadius * unit;
  const ground = tinted(look, mixColors(skin.deep, skin.raised, 0.3), 0.25);
  const disc = cachedRadialGradient(centre, radius, [
    [0, dark ? mixColors(ground, black, 0.2) : ground],
    [1, mixColors(ground, skin.deep, 0.5)],
  ]);
  fillCircle(pen, centre, radius, disc);
  // A dark edge just inside the hub and a lighter one further in make the disc look sunken.
  strokeLitCircle(pen, place, look, 110, {
    colour: black,
    width: 2.4,
    from: dark ? 0.15 : 0.05,
    to: dark ? 0.6 : 0.22,
    exponent: 1.5,
  });
  strokeLitCircle(pen, place, look, 104, {
    colour: look.sheen,
    width: 1,
    from: dark ? 0.18 : 0.6,
    to: 0,
  });
}

/** Stands in the middle, over the sign's name or that there is none yet. */
export const heartWords = ['天心', '未开'] as const;

/** How often the middle has come to look new since its letters were asked for. */
export const heartChanges = (signName = ''): number =>
  letterChanges(heartWords.join('') + signName);

function paintHeart({ pen, place, look, plate }: Painting): void {
  const { castFrame, signName, language } = plate;
  // Without a cast the words are fully visible; during one the frame can fade them out altogether.
  const visible = clamp(castFrame?.heartVisibility ?? 1, 0, 1);
  if (visible <= 0) return;
  const { centre, unit } = place;
  const { skin } = look;
  const write = (text: string, y: number, size: number, colour: Color) => {
    // Saving and restoring keeps the shift to this one text; otherwise the second text would start
    // from the place of the first.
    pen.save();
    pen.translate(centre.x, centre.y + y * unit);
    paintCentredText(pen, text, colour, size * unit);
    pen.restore();
  };
  const faded = (colour: Color, share: number) => atOpacity(colour, alphaOf(colour) * share);

  const [heart, unopened] = heartWords;
  write(heart, -8, 36, atOpacity(skin.ink, 0.55 * visible));
  const shown = signName ?? hanVariant(language, unopened);
  const castName = castFrame && castHexagramName(castFrame, language);
  // How far the name from the cast has replaced the text before it. An upperEmphasis of 0.5 and a
  // visibility of 0.8 give 0.4: the old text keeps 60 percent of its alpha, the new one gets 40.
  // If both read the same it stays 0, so the name doesn't dim for a change nobody would see.
  const reveal =
    castFrame && castName !== undefined && castName !== shown
      ? clamp(castFrame.upperEmphasis * castFrame.visibility, 0, 1)
      : 0;
  const colour = signName === undefined ? atOpacity(skin.ink, 0.28) : skin.accentBright;
  write(shown, 30, 16, faded(fadeColor(colour, reveal), visible));
  if (castName !== undefined && reveal > 0)
    write(castName, 30, 16, faded(skin.accentBright, reveal * visible));
}

/** Over the whole plate, but not through the figure that gathers in its middle. */
export function paintCross({ pen, place, look, plate }: Painting): void {
  const { centre, unit, stroke } = place;
  const { gather = 0, visibility = 0 } = plate.castFrame ?? {};
  pen.lineWidth = 0.8 * stroke;
  // Two strokes, because a path has only one colour. With gather 0.5 and visibility 0.8 the inner
  // arms drop to 0.6 of their strength, an opacity of 0.132, while the outer ones stay at 0.22.
  for (const [from, to, opacity] of [
    [0, hubRadius, 1 - gather * visibility],
    [hubRadius, plateUnits, 1],
  ] as const) {
    pen.beginPath();
    for (const [x, y] of [
      [1, 0],
      [0, 1],
      [-1, 0],
      [0, -1],
    ] as const) {
      pen.moveTo(centre.x + x * from * unit, centre.y + y * from * unit);
      pen.lineTo(centre.x + x * to * unit, centre.y + y * to * unit);
    }
    pen.strokeStyle = cssColor(atOpacity(look.skin.accent, 0.22 * opacity));
    pen.stroke();
  }
}

/**
 * A triangle whose tip points down at the plate. It reads no ring angle, so it stands still while
 * the rings turn beneath it.
 */
export function paintPointer({ pen, place, look }: Painting): void {
  const { centre, unit, stroke } = place;
  const { skin, light } = look;
  const at = (x: number, y: number) => [centre.x + x * unit, centre.y + y * unit] as const;
  pen.beginPath();
  pen.moveTo(...at(0, -486));
  pen.lineTo(...at(12, -514));
  pen.lineTo(...at(-12, -514));
  pen.closePath();
  pen.fillStyle = cssColor(skin.seal);
  pen.fill();
  // Light from straight above gives 1, from straight below 0; without a lit light it is 0.5, which
  // makes the upper edge 0.25 opaque.
  const shine = light?.lit ? Math.cos(light.radians) * 0.5 + 0.5 : 0.5;
  pen.beginPath();
  pen.moveTo(...at(-11, -513));
  pen.lineTo(...at(11, -513));
  pen.lineWidth = 0.6 * stroke;
  pen.strokeStyle = cssColor(atOpacity(skin.accentBright, 0.5 * shine));
  pen.stroke();
}

export function paintCharge({ pen, place, look, plate }: Painting): void {
  const { turnProgress = 0, turnScale = 1, progressOpacity = 1 } = plate;
  if (turnProgress <= 0 || progressOpacity <= 0) return;
  const { centre, unit, stroke } = place;
  const { skin } = look;
  // A progress of 0.8 with a scale of 1.5 makes 1.2 turns: a full circle on the rim and a fifth of
  // one on the second arc further in. The colour changes by the progress itself, not by the turns.
  const turns = turnProgress * turnScale;
  // The round line ends must not remain on the pen for whatever is stroked after this.
  pen.save();
  pen.lineWidth = 3 * stroke;
  pen.lineCap = 'round';
  pen.strokeStyle = cssColor(
    atOpacity(turnProgress >= 1 ? skin.seal : skin.accent, 0.85 * progressOpacity),
  );
  const arc = (radius: number, share: number) => {
    pen.beginPath();
    pen.arc(centre.x, centre.y, radius * unit, top, top + share * fullTurn);
    pen.stroke();
  };
  arc(plateUnits, Math.min(turns, 1));
  if (turns > 1) arc(477, turns - 1);
  pen.restore();
}
