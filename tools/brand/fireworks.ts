/** Draws the two photos in the introduction, fireworks over water: `npx tsx tools/brand/fireworks.ts`. */
import { statSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright';

const folder = join(import.meta.dirname, '../../assets/onboarding');
const size = { width: 1200, height: 1600 };

/** Where shares of the picture's width and height are counted from its upper left corner. */
interface Burst {
  readonly x: number;
  readonly y: number;
  /**
   * A share of the width in both directions, so that a burst stays round: 0.36 of 1200 is 432
   * pixels.
   */
  readonly radius: number;
  readonly hue: number;
  /** Sparks that fall like the branches of a willow, instead of flying on. */
  readonly falls?: boolean;
}

interface View {
  readonly file: string;
  /**
   * Starts the row of chances, so the same seed draws the same sparks and houses. It must not be
   * 0, as the row would then stay at 0.
   */
  readonly seed: number;
  readonly shore: number;
  readonly bursts: readonly Burst[];
}

const views: readonly View[] = [
  {
    file: 'fireworks-1.jpg',
    seed: 7,
    shore: 0.66,
    bursts: [
      { x: 0.52, y: 0.27, radius: 0.36, hue: 36, falls: true },
      { x: 0.2, y: 0.42, radius: 0.17, hue: 350 },
      { x: 0.83, y: 0.47, radius: 0.14, hue: 205 },
    ],
  },
  {
    file: 'fireworks-2.jpg',
    seed: 23,
    shore: 0.72,
    bursts: [
      { x: 0.34, y: 0.23, radius: 0.27, hue: 345 },
      { x: 0.72, y: 0.36, radius: 0.31, hue: 44 },
      { x: 0.2, y: 0.52, radius: 0.13, hue: 170 },
    ],
  },
];

/** Runs in the page. */
function draw({ seed, shore, bursts, width, height }: View & typeof size): void {
  // Each call of chance moves this on, so one call more or a changed order alters all that is
  // drawn afterwards. The products stay well within what a number holds exactly. Seed 7 first
  // gives 117649, a chance of about 0.00005.
  let state = seed;
  const chance = () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
  const canvasOf = () => Object.assign(document.createElement('canvas'), { width, height });
  const horizon = shore * height;

  const scene = canvasOf();
  const pen = scene.getContext('2d')!;
  const sky = pen.createLinearGradient(0, 0, 0, horizon);
  sky.addColorStop(0, '#05070f');
  sky.addColorStop(0.7, '#111426');
  sky.addColorStop(1, '#2b2233');
  pen.fillStyle = sky;
  pen.fillRect(0, 0, width, height);

  // Adds light to light, so sparks grow brighter where they cross.
  pen.globalCompositeOperation = 'lighter';
  for (const { x, y, radius, hue, falls } of bursts) {
    const [left, top, reach] = [x * width, y * height, radius * width];
    const smoke = pen.createRadialGradient(left, top, 0, left, top, 1.7 * reach);
    smoke.addColorStop(0, `hsl(${hue} 70% 55% / 0.32)`);
    smoke.addColorStop(1, 'transparent');
    pen.fillStyle = smoke;
    pen.fillRect(0, 0, width, height);
    for (let spark = 0; spark < 190; spark++) {
      const angle = chance() * 2 * Math.PI;
      // Between half and all of the reach; the root moves more sparks outwards. A chance of 0.25
      // gives 0.75 of the reach.
      const way = reach * (0.5 + 0.5 * Math.sqrt(chance()));
      const drop = (falls ? 0.55 : 0.14) * reach;
      // A point of the trail, from the centre at 0 to the tip at 1. The drop grows with the
      // square, so the trail bends as in a fall: halfway, a quarter of the drop is reached.
      const at = (share: number): [number, number] => [
        left + Math.cos(angle) * way * share,
        top + Math.sin(angle) * way * share + drop * share * share,
      ];
      const trail = pen.createLinearGradient(...at(0.1), ...at(1));
      trail.addColorStop(0, 'transparent');
      trail.addColorStop(0.55, `hsl(${hue} 85% 58% / 0.5)`);
      trail.addColorStop(1, `hsl(${hue + 14} 95% 82%)`);
      pen.strokeStyle = trail;
      pen.lineWidth = 1.4 + 2 * chance();
      pen.lineCap = 'round';
      pen.beginPath();
      pen.moveTo(...at(0.16));
      for (let share = 0.2; share <= 1; share += 0.08) pen.lineTo(...at(share));
      pen.stroke();
      pen.fillStyle = `hsl(${hue + 20} 100% 90%)`;
      pen.beginPath();
      pen.arc(...at(1), 1.5 + 2.4 * chance(), 0, 2 * Math.PI);
      pen.fill();
    }
  }
  // The houses have to cover the sky, which added light could not do.
  pen.globalCompositeOperation = 'source-over';

  // The other shore, with its windows.
  for (let left = -20; left < width; ) {
    // Squaring the chance makes low houses more common: heights run from 20 to 110, and a chance
    // of 0.5 gives 42.5.
    const house = { width: 30 + 70 * chance(), height: 20 + 90 * chance() ** 2 };
    pen.fillStyle = '#07080d';
    // One pixel more in width closes the seam to the next house.
    pen.fillRect(left, horizon - house.height, house.width + 1, house.height + 4);
    for (let lamp = 0; lamp < house.height / 9; lamp++) {
      pen.fillStyle = `hsl(${32 + 20 * chance()} 90% 70% / ${0.3 + 0.6 * chance()})`;
      pen.fillRect(
        left + 4 + chance() * (house.width - 10),
        horizon - 6 - chance() * (house.height - 10),
        3,
        4,
      );
    }
    left += house.width;
  }

  // The water shows it all once more, in strips that the waves have moved.
  const picture = canvasOf();
  const over = picture.getContext('2d')!;
  over.drawImage(scene, 0, 0);
  over.fillStyle = '#05070d';
  over.fillRect(0, horizon, width, height - horizon);
  over.globalAlpha = 0.62;
  over.filter = 'blur(3px)';
  const stretch = 1.7;
  for (let y = 0; y < height - horizon; ) {
    // Strips grow from 3 pixels at the horizon to nearly 16 at the lower edge, and the sideways
    // shift grows with them, so near waves look larger.
    const strip = 3 + (y / (height - horizon)) * 13;
    const aside = Math.sin(y * 0.21) * strip * 0.9 + (chance() - 0.5) * strip * 2.4;
    // The further down the water, the higher up the scene is read, 1.7 times as far from the
    // horizon; so the reflection is squeezed. For the first strip of 3 pixels it begins 5.1 above
    // the horizon.
    const from = horizon - (y + strip) * stretch;
    if (from < 0) break;
    over.drawImage(scene, 0, from, width, strip * stretch, aside, horizon + y, width, strip + 1);
    y += strip;
  }
  // Set back so that the darkening towards the lower edge is neither blurred nor thinned.
  over.filter = 'none';
  over.globalAlpha = 1;
  const night = over.createLinearGradient(0, horizon, 0, height);
  night.addColorStop(0, 'transparent');
  night.addColorStop(1, 'rgb(3 4 8 / 0.75)');
  over.fillStyle = night;
  over.fillRect(0, horizon, width, height - horizon);
  document.body.replaceChildren(picture);
}

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
});
const page = await browser.newPage({ viewport: size });
await page.setContent('<body style="margin: 0">');
// draw reaches the page as source text, without the module around it. Should that text call
// __name, the page needs one; this hands back what it is given and has to be there before the
// first drawing.
await page.evaluate('globalThis.__name = (call) => call');
for (const view of views) {
  // The size travels with the view because draw can't see the constants of this module.
  await page.evaluate(draw, { ...view, ...size });
  const path = join(folder, view.file);
  await page.screenshot({ path, type: 'jpeg', quality: 45 });
  console.log(`${view.file}: ${Math.round(statSync(path).size / 1000)} kB`);
}
await browser.close();
