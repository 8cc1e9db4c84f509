import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { renderWallpaperImage, type WallpaperImage } from './render-wallpaper.ts';
import {
  type PixelSize,
  type WallpaperRenderRequest,
  wallpaperRenderKey,
} from './wallpaper-request.ts';

interface Job {
  readonly key: string;
  readonly request: WallpaperRenderRequest;
  readonly size: PixelSize;
  readonly image: Promise<WallpaperImage | undefined>;
  readonly complete: (image: WallpaperImage | undefined) => void;
  /** How many wait for it. */
  wishes: number;
}

interface Lane {
  readonly jobs: Job[];
  isRunning: boolean;
}

interface RenderWish {
  readonly isFirst?: boolean;
  /** Takes the wish back. A picture that nobody else waits for isn't begun any more. */
  readonly signal?: AbortSignal;
}

interface WallpaperRenderQueueParts {
  readonly render?: typeof renderWallpaperImage;
  /** Lets the page draw. */
  readonly rest?: () => Promise<void>;
  readonly mostBytes?: number;
}

export const untilDrawn = () => new Promise<void>((resolve) => afterNextFrame(resolve));

/** Phones close an app that holds much more. */
const mostBytesKept = 64 * 2 ** 20;

const bytesOf = ({ bitmap }: WallpaperImage): number => 4 * bitmap.width * bitmap.height;

/**
 * Paints the pictures of one page, one between two frames, and keeps the latest. Its pictures are its
 * own: who gets one draws it at once.
 */
export class WallpaperRenderQueue {
  readonly #render: typeof renderWallpaperImage;
  readonly #rest: () => Promise<void>;
  readonly #mostBytes: number;
  readonly #images = new Map<string, WallpaperImage>();
  readonly #pending = new Map<string, Job>();
  /** The sky of a year takes long, and holds up nobody else. */
  readonly #lanes = { yearSky: newLane(), others: newLane() };
  #isDisposed = false;
  #isPaused = false;

  constructor(parts: WallpaperRenderQueueParts = {}) {
    const { render = renderWallpaperImage, rest = untilDrawn, mostBytes = mostBytesKept } = parts;
    this.#render = render;
    this.#rest = rest;
    this.#mostBytes = mostBytes;
  }

  /** While something lies over the page, nothing is begun. */
  set isPaused(isPaused: boolean) {
    this.#isPaused = isPaused;
    for (const lane of Object.values(this.#lanes)) void this.#pump(lane);
  }

  /** A picture that is there already, and needs no better letters. */
  finishedImage(key: string): WallpaperImage | undefined {
    const image = this.#images.get(key);
    if (!image?.hasAllLetters) return undefined;
    this.#images.delete(key);
    this.#images.set(key, image);
    return image;
  }

  /** Gives nothing where there can be no picture, or when it was dropped or the queue has ended. */
  async requestWallpaperRender(
    request: WallpaperRenderRequest,
    size: PixelSize,
    { isFirst = false, signal }: RenderWish = {},
  ): Promise<WallpaperImage | undefined> {
    if (this.#isDisposed || signal?.aborted) return undefined;
    const key = wallpaperRenderKey(request, size);
    const finished = this.finishedImage(key);
    if (finished) return finished;
    const lane = request.style === 'g' ? this.#lanes.yearSky : this.#lanes.others;
    const known = this.#pending.get(key);
    const job = known ?? newJob(key, request, size);
    if (!known) {
      this.#pending.set(key, job);
      if (isFirst) lane.jobs.unshift(job);
      else lane.jobs.push(job);
    } else if (isFirst && lane.jobs.includes(job)) {
      lane.jobs.splice(lane.jobs.indexOf(job), 1);
      lane.jobs.unshift(job);
    }
    job.wishes += 1;
    signal?.addEventListener('abort', () => this.#takeBack(job, lane), { once: true });
    void this.#pump(lane);
    return job.image;
  }

  #takeBack(job: Job, { jobs }: Lane): void {
    job.wishes -= 1;
    if (job.wishes > 0 || !jobs.includes(job)) return;
    jobs.splice(jobs.indexOf(job), 1);
    this.#pending.delete(job.key);
    job.complete(undefined);
  }

  async #pump(lane: Lane): Promise<void> {
    if (lane.isRunning) return;
    lane.isRunning = true;
    // A page asks for many at once, and the urgent one may be the last of them.
    await Promise.resolve();
    while (!this.#isPaused) {
      const job = lane.jobs.shift();
      if (!job) break;
      const image = await this.#paint(job);
      this.#pending.delete(job.key);
      if (this.#isDisposed) image?.bitmap.close();
      else if (image) this.#keep(job.key, image);
      job.complete(this.#isDisposed ? undefined : image);
      await this.#rest();
    }
    lane.isRunning = false;
  }

  async #paint({ request, size }: Job): Promise<WallpaperImage | undefined> {
    try {
      return await this.#render(request, size);
    } catch (error) {
      console.warn(`wallpaper render failed (${request.style.toUpperCase()}): ${error}`);
      return undefined;
    }
  }

  #keep(key: string, image: WallpaperImage): void {
    this.#images.get(key)?.bitmap.close();
    this.#images.delete(key);
    this.#images.set(key, image);
    let bytes = [...this.#images.values()].reduce((sum, one) => sum + bytesOf(one), 0);
    for (const [oldKey, old] of this.#images) {
      if (bytes <= this.#mostBytes || old === image) return;
      this.#images.delete(oldKey);
      old.bitmap.close();
      bytes -= bytesOf(old);
    }
  }

  dispose(): void {
    this.#isDisposed = true;
    for (const { jobs } of Object.values(this.#lanes))
      for (const job of jobs.splice(0)) job.complete(undefined);
    this.#pending.clear();
    for (const { bitmap } of this.#images.values()) bitmap.close();
    this.#images.clear();
  }
}

const newLane = (): Lane => ({ jobs: [], isRunning: false });

function newJob(key: string, request: WallpaperRenderRequest, size: PixelSize): Job {
  let complete: Job['complete'] = () => {};
  const image = new Promise<WallpaperImage | undefined>((resolve) => {
    complete = resolve;
  });
  return { key, request, size, image, complete, wishes: 0 };
}
