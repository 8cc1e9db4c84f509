/*
 * Paints the sky of a whole year over one place as a single bitmap, and tells where in it a given
 * day lies. The rows are shared out among four workers, whose pixels are joined in row order into
 * one image. A small map holds the promise of each image, so callers who ask for the same year,
 * place and offset share one painting, whether it is finished or still under way.
 */
import type { Remote } from 'comlink';
import { RecentMap } from '#base/recent-map.ts';
import { instantOfReading, readingOn } from '#calendar/clock-reading.ts';
import { dayIndexOf, daysInYear } from '#calendar/gregorian.ts';
import { withWorker } from '#platform/with-worker.ts';
import type { WallpaperSceneTime } from '../painting/scene-time.ts';
import type { WallpaperPlace } from './wallpaper-request.ts';
import type { YearSkyRowPainter } from './year-sky.worker.ts';
import { rowsPerDay, type YearSkyRows, yearSkyColumns } from './year-sky-rows.ts';

export interface YearSkyStrip {
  readonly image: ImageBitmap;
  /** The middle of the day of the picture, as a share of the year. */
  readonly dayShare: number;
}

const workers = 4;

const paintBeside = (rows: YearSkyRows): Promise<Uint8ClampedArray<ArrayBuffer>> =>
  withWorker(
    new Worker(new URL('./year-sky.worker.ts', import.meta.url), { type: 'module' }),
    (paint: Remote<YearSkyRowPainter>) => paint(rows),
  );

async function buildYearSkyStrip(
  days: number,
  where: Pick<YearSkyRows, 'startMs' | 'latitude' | 'longitude'>,
): Promise<ImageBitmap> {
  const rows = days * rowsPerDay;
  // Rounded up so that four chunks cover every row, with the end cut to the number of rows. Ten
  // rows would give chunks of 3: 0 to 3, 3 to 6, 6 to 9 and 9 to 10.
  const chunk = Math.ceil(rows / workers);
  const parts = await Promise.all(
    Array.from({ length: workers }, (_, part) => {
      const firstRow = part * chunk;
      return paintBeside({ ...where, firstRow, endRow: Math.min(rows, firstRow + chunk) });
    }),
  );
  const image = new ImageData(yearSkyColumns, rows);
  // Promise.all keeps the order of the parts however the workers finish, so laying them end to end
  // puts each row in its place.
  let at = 0;
  for (const part of parts) {
    image.data.set(part, at);
    at += part.length;
  }
  return createImageBitmap(image);
}

/** Those finished and those on their way; each has some three megabytes. */
const strips = new RecentMap<string, { image?: Promise<ImageBitmap> }>(8);

/** The sky of a whole year over a place. */
export async function loadYearSkyStrip(
  { local, offsetMinutes }: WallpaperSceneTime,
  { latitude, longitude }: WallpaperPlace,
): Promise<YearSkyStrip> {
  const { year, month, day } = local;
  const days = daysInYear(year);
  const startMs = instantOfReading(readingOn({ year, month: 1, day: 1 }), offsetMinutes);
  const strip = strips.get([startMs, latitude, longitude, offsetMinutes].join(), () => ({}));
  // The promise is stored before it settles, so a second caller waits for the same image. A failed
  // one is taken out again, or each later call would get the old error instead of a new try.
  strip.image ??= buildYearSkyStrip(days, { startMs, latitude, longitude }).catch((error) => {
    delete strip.image;
    throw error;
  });
  const image = await strip.image;
  return { image, dayShare: (dayIndexOf(year, month, day) + 0.5) / days };
}
