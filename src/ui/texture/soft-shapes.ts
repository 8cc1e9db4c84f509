import { RecentMap } from '#base/recent-map.ts';
import { alphaOf, atOpacity, type Color, cssColor } from '../color/color.ts';
import type { Pen } from '../text/text-layout.ts';
import { ShaderCache } from './shaders.ts';

// Some phones can't blur on a canvas: soft edges are gradients that follow a blur's own curve.

/** The error function, good to a ten-thousandth. */
export function erf(x: number): number {
  const t = 1 / (1 + 0.3275911 * Math.abs(x));
  const tail =
    t *
    (0.254829592 + t * (-0.284496736 + t * (1.421413741 + t * (-1.453152027 + t * 1.061405429))));
  return Math.sign(x) * (1 - tail * Math.exp(-x * x));
}

const steps = 24;
const slices = 64;

/** How much of a blurred disc of radius 1 is there at a distance from its middle. */
function discCoverage(distance: number, sigma: number): number {
  const spread = sigma * Math.SQRT2;
  // Seen from so near, the edge is straight.
  if (sigma < 0.12) return 0.5 - 0.5 * erf((distance - 1) / spread);
  let sum = 0;
  for (let slice = 0; slice < slices; slice++) {
    const x = -1 + (2 * (slice + 0.5)) / slices;
    const away = (x - distance) / spread;
    sum += Math.exp(-away * away) * erf(Math.sqrt(1 - x * x) / spread);
  }
  return Math.min(1, (sum * (2 / slices)) / (spread * Math.sqrt(Math.PI)));
}

interface DiscProfile {
  readonly from: number;
  readonly reach: number;
  readonly coverage: readonly number[];
}

const profiles = new RecentMap<number, DiscProfile>(64);

function discProfile(sigma: number): DiscProfile {
  const rounded = Math.max(0.005, Math.round(sigma * 200) / 200);
  return profiles.get(rounded, () => {
    const from = Math.max(0, 1 - 3 * rounded);
    const reach = 1 + 3 * rounded;
    const at = (step: number) => discCoverage(from + ((reach - from) * step) / steps, rounded);
    return { from, reach, coverage: Array.from({ length: steps + 1 }, (_, step) => at(step)) };
  });
}

const gradients = new ShaderCache<string, CanvasGradient>();

/** A filled circle, blurred by a Gaussian of the given sigma. */
export function fillSoftDisc(
  pen: Pen,
  { x, y }: { readonly x: number; readonly y: number },
  radius: number,
  sigma: number,
  colour: Color,
): void {
  if (radius <= 0) return;
  const { from, reach, coverage } = discProfile(sigma / radius);
  pen.fillStyle = gradients.get([x, y, radius, sigma, colour].join(), () => {
    const opacity = alphaOf(colour);
    const gradient = pen.createRadialGradient(x, y, from * radius, x, y, reach * radius);
    coverage.forEach((share, step) => {
      const last = step === steps;
      gradient.addColorStop(step / steps, cssColor(atOpacity(colour, last ? 0 : share * opacity)));
    });
    return gradient;
  });
  pen.beginPath();
  pen.arc(x, y, reach * radius, 0, 2 * Math.PI);
  pen.fill();
}
