/*
 * Paints the pointer in the middle of the ground, with its shadow, the dark spot at its foot and
 * its two lit faces. The lights of the scene first decide whether sun or moon throws the shadow,
 * how long it is and how strong. The shadow is laid down first and the faces last, so that the
 * body covers the place where the shadow begins. Shadow lengths use the unit and foot of the ruler
 * in the ground, so both are measured by one scale.
 */
import { clamp, lerp } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { mixOklab, tripleOf, withOpacity } from '#ui/color/rgb-triple.ts';
import type { DrawnPosition } from '#ui/sky/sky-numbers.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedLinearGradient } from '#ui/texture/shaders.ts';
import { fillSoftDisc } from '#ui/texture/soft-shapes.ts';
import { gnomonFoot, shadowUnit } from './ground-scale.ts';
import { groundHeight, type SkyLights, type SkyScene } from './sky-scene.ts';

interface Place {
  readonly x: number;
  readonly y: number;
}

interface Shadow {
  readonly tip: Place;
  readonly opacity: number;
}

const shadowColor = (dark: boolean): Color => (dark ? 0xff000000 : 0xff46341e);

/** Where the shadow of a light ends, seen from the gnomon's foot. */
function shadowTip(
  { altitude, azimuth }: DrawnPosition,
  { lowest, longest, unit }: { lowest: number; longest: number; unit: number },
): Place {
  // The light is taken to stand at least `lowest` degrees high. Without this the slope would reach
  // 0 at the horizon, the division would give an endless shadow, and below the horizon the shadow
  // would flip to the other side.
  const slope = Math.tan(Math.max(altitude, lowest * radiansPerDegree));
  // Sideways the shadow is drawn longer than downwards, as ground seen at a slant. At a width of
  // 390 and an altitude of 45 degrees, azimuth 0 gives a tip 19 straight below the foot, and a
  // quarter turn gives one 60 to the side.
  const x = (-Math.sin(azimuth) / slope) * 60 * unit;
  const y = (Math.cos(azimuth) / slope) * shadowUnit;
  // Both parts shrink by the same factor, so a shadow that is cut to `longest` keeps its
  // direction.
  const shorter = Math.min(1, (longest * unit) / Math.hypot(x, y));
  return { x: x * shorter, y: y * shorter };
}

/** The sun's shadow, and when it is down the moon's. */
function gnomonShadow(
  { sun, moon, moonlight }: SkyLights,
  { width, strength }: { readonly width: number; readonly strength: number },
): Shadow | undefined {
  const unit = width / 390;
  // Grows from 0 at the horizon to 1 at 5 degrees, so the shadow fades in at sunrise: at 2.5
  // degrees it has half its strength. The moon gets its turn only when this is as good as 0, so
  // there are never two shadows.
  const sunshine = clamp(sun.altitude / (5 * radiansPerDegree), 0, 1);
  if (sunshine > 0.01)
    return {
      tip: shadowTip(sun, { lowest: 1.5, longest: 176, unit }),
      opacity: strength * sunshine,
    };
  if (moonlight > 0.02)
    return {
      tip: shadowTip(moon, { lowest: 4, longest: 140, unit }),
      opacity: 0.65 * strength * moonlight,
    };
  return undefined;
}

/** So many thin layers make an edge as soft as a blur would. */
const layers = [-1.15, -0.32, 0.32, 1.15];

function paintShadow(pen: Pen, foot: Place, { tip, opacity }: Shadow, scene: SkyScene): void {
  const length = Math.hypot(tip.x, tip.y);
  // A length of 0 has to leave here, since the direction below is divided by it.
  if (opacity < 0.01 || length === 0) return;
  const { width, horizon, palette, pixelRatio } = scene;
  // A step of length 1 at right angles to the shadow, by which its two long edges are set apart.
  const across = { x: -tip.y / length, y: tip.x / length };
  const end = { x: foot.x + tip.x, y: foot.y + tip.y };
  const soft = 1.4 / Math.min(pixelRatio, 2);
  const color = shadowColor(palette.dark);
  pen.save();
  pen.beginPath();
  pen.rect(0, horizon + 0.5, width, groundHeight);
  pen.clip();
  pen.fillStyle = cachedLinearGradient(foot, end, [
    [0, atOpacity(color, opacity / layers.length)],
    [1, atOpacity(color, (0.6 * opacity) / layers.length)],
  ]);
  for (const layer of layers) {
    // Half the width at foot and tip, wider or narrower by layer. At a pixelRatio of 2, soft is
    // 0.7 and the innermost tip would be 0.7 - 0.805, below zero, where the edges would cross; 0.1
    // is the least allowed.
    const [base, point] = [3.8, 0.7].map((half) => Math.max(0.1, half + layer * soft)) as [
      number,
      number,
    ];
    pen.beginPath();
    pen.moveTo(foot.x + base * across.x, foot.y + 0.6 * base * across.y);
    pen.lineTo(end.x + point * across.x, end.y + point * across.y);
    pen.lineTo(end.x - point * across.x, end.y - point * across.y);
    pen.lineTo(foot.x - base * across.x, foot.y - 0.6 * base * across.y);
    pen.fill();
  }
  pen.restore();
}

/** The pointer that tells the hour by its shadow. */
export function paintGnomon(pen: Pen, scene: SkyScene, lights: SkyLights): void {
  const { width, horizon, palette, pixelRatio } = scene;
  const foot = { x: width / 2, y: horizon + gnomonFoot };
  const shadow = gnomonShadow(lights, { width, strength: palette.glow });
  if (shadow) paintShadow(pen, foot, shadow, scene);

  pen.save();
  pen.translate(foot.x, foot.y + 1);
  // Presses the disc of radius 8 flat, to 16 wide and 5.2 high.
  pen.scale(1, 5.2 / 16);
  const ground = atOpacity(shadowColor(palette.dark), palette.dark ? 0.6 : 0.25);
  fillSoftDisc(pen, { x: 0, y: 0 }, 8, 1.5 / Math.min(pixelRatio, 2), ground);
  pen.restore();
  paintFaces(pen, foot, scene, lights);
}

function paintFaces(pen: Pen, foot: Place, scene: SkyScene, { sun }: SkyLights): void {
  const { width, palette, frame } = scene;
  const [soft, accent, strong] = [palette.midAccent, palette.accent, palette.highlight].map(
    tripleOf,
  ) as [ReturnType<typeof tripleOf>, ReturnType<typeof tripleOf>, ReturnType<typeof tripleOf>];
  // Which side the sun stands on, from -1 at the left to 1 at the right, reached in full at 35
  // hundredths of the width from the middle.
  const side = clamp((sun.x - foot.x) / (0.35 * width), -1, 1);
  const light = clamp(3 * Math.sin(sun.altitude) + 0.4, 0, 1) * (1 - 0.7 * frame.darkness);
  const shade = (value: number) => {
    const least = palette.dark ? 0.32 : 0.45;
    const lit = lerp(least, 1, value * Math.max(light, 0.35));
    // Two mixes joined at 0.5, where both give the plain accent. On a light skin a value of 0.5 in
    // full light makes lit 0.725, so 0.45 of the way from accent to highlight.
    const color =
      lit < 0.5 ? mixOklab(soft, accent, 2 * lit) : mixOklab(accent, strong, 2 * lit - 1);
    return withOpacity(color, 1);
  };
  const top = { x: foot.x, y: foot.y - 48 };
  const front = { x: foot.x + 0.6, y: foot.y + 3.5 };
  // With the sun fully to the right and full light the left face gets 0 and the right one 1.
  // Without light both get 0.5, as neither side is favoured.
  const left = clamp(0.5 - 0.5 * side * light, 0, 1);
  for (const [x, value] of [
    [foot.x - 6, left],
    [foot.x + 6, 1 - left],
  ] as const) {
    pen.fillStyle = cachedLinearGradient(top, { x, y: front.y }, [
      [0, shade(Math.min(value + 0.15, 1))],
      [1, shade(0.85 * value)],
    ]);
    pen.beginPath();
    pen.moveTo(top.x, top.y);
    pen.lineTo(x, foot.y - 1.2);
    pen.lineTo(front.x, front.y);
    pen.fill();
  }
  pen.strokeStyle = cssColor(atOpacity(palette.highlight, palette.dark ? 0.55 : 0.5));
  pen.lineWidth = 0.5;
  pen.beginPath();
  pen.moveTo(foot.x, foot.y - 47);
  pen.lineTo(front.x, foot.y + 2.5);
  pen.stroke();
}
