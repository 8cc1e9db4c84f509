/*
 * Makes PNG files of a lock and a home request and hands them to the device, to be set as
 * wallpapers or saved to the gallery. Preparing and saving share one store of file promises, so a
 * tap finds finished files or joins the work under way. The state is also the lock: a save starts
 * only from idle and returns to it however it ends. Once the page is left, the flow stops at its
 * next check and no more toasts appear, but a call already made to the device isn't called back.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { RecentMap } from '#base/recent-map.ts';
import { logUsage } from '#base/usage-log.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { Lifecycle } from '#platform/lifecycle.ts';
import type {
  WallpaperApplyResult,
  WallpaperSaveResult,
  WallpaperService,
  WallpaperTarget,
} from '#platform/wallpapers.ts';
import { encodePng } from '#services/sharing/encode-png.ts';
import { untilBack } from '#services/sharing/until-back.ts';
import { showActionGroups } from '#ui/sheets/action-groups.tsx';
import { showToast, type Words } from '#ui/sheets/toast.ts';
import { untilDrawn } from '../wallpaper/render-queue.ts';
import type { renderWallpaperImage } from '../wallpaper/render-wallpaper.ts';
import { type WallpaperRenderRequest, wallpaperRenderKey } from '../wallpaper/wallpaper-request.ts';
import { wallpaperExportFileName } from './file-name.ts';
import { exportSize } from './frame-size.ts';

/** One wallpaper on both screens. */
export type ScreenPair = readonly [lock: WallpaperRenderRequest, home: WallpaperRenderRequest];

/**
 * What the usage log records; a save that ends without an outcome isn't logged.
 */
type Outcome = 'ok' | 'fail' | 'cancel';

interface WallpaperSavingParts {
  readonly platform: {
    readonly wallpapers: WallpaperService;
    readonly lifecycle: Pick<Lifecycle, 'state'>;
  };
  readonly render: typeof renderWallpaperImage;
  /**
   * Without these two, encodePng and untilDrawn are used.
   */
  readonly encode?: typeof encodePng;
  readonly rest?: () => Promise<void>;
  /** The page is on its way out, though it can still be seen. */
  readonly isLeft?: () => boolean;
}

interface Wish {
  readonly pair: ScreenPair;
  /** What the usage log calls the picture. */
  readonly usageName: string;
  /**
   * Words for the sheets and the album name; a toast message is given its words by showToast.
   */
  readonly text: Text;
}

/** Four pairs; each file may have several megabytes. */
const mostFiles = 8;

/**
 * A class of its own, so that failureText can tell this case from other errors.
 */
class LettersMissing extends Error {
  override readonly name = 'LettersMissing';
}

const appliedTexts: Readonly<Record<WallpaperTarget, FixedMessageKey>> = {
  lock: 'wallpaperAppliedLock',
  home: 'wallpaperAppliedHome',
  both: 'wallpaperAppliedBoth',
};

/**
 * Hands the pictures of a preview to the device. Phones open their share sheet only straight from a
 * tap, so the files are made as soon as the preview has come to rest.
 */
export class WallpaperSaving {
  /**
   * 'preparing' while a save waits for its files, 'busy' for its other steps. prepare() leaves it
   * alone, so work done ahead doesn't block a tap.
   */
  readonly state = new ValueNotifier<'idle' | 'busy' | 'preparing'>('idle');
  readonly #parts: WallpaperSavingParts;
  /**
   * Keyed by request and export size, so equal requests share one file. Each value is an object
   * around the promise, which lets a failed attempt take its promise out without touching the map.
   */
  readonly #files = new RecentMap<string, { file?: Promise<File> }>(mostFiles);
  #hasEnded = false;

  constructor(parts: WallpaperSavingParts) {
    this.#parts = parts;
  }

  /** Whoever has left hears nothing more. */
  close(): void {
    // Never set back: an instance that has been closed stays closed.
    this.#hasEnded = true;
    this.#files.clear();
  }

  get #isClosed(): boolean {
    return this.#hasEnded || this.#parts.isLeft?.() === true;
  }

  /** Makes the files, one after the other, unless they are no longer wanted. */
  async prepare(pair: ScreenPair, signal: AbortSignal): Promise<void> {
    // The signal is looked at between files only; one already begun is finished and kept for a
    // later save. A failure is swallowed here because its entry has been emptied, so save() tries
    // again and can report it.
    for (const request of pair) {
      if (signal.aborted) return;
      await this.#fileOf(request).catch(() => {});
    }
  }

  #fileOf(request: WallpaperRenderRequest): Promise<File> {
    const entry = this.#files.get(wallpaperRenderKey(request, exportSize), () => ({}));
    // The promise is stored at once, so a second caller joins it and nothing is rendered twice. On
    // failure it is removed, or every later tap would get the same old error; throwing again lets
    // those who wait hear of it.
    entry.file ??= this.#renderExportPng(request).catch((error) => {
      delete entry.file;
      throw error;
    });
    return entry.file;
  }

  async #renderExportPng(request: WallpaperRenderRequest): Promise<File> {
    const { render, encode = encodePng, rest = untilDrawn } = this.#parts;
    // To paint it takes a while, and people should read before that they have to wait.
    await rest();
    const { bitmap, hasAllLetters } = await render(request, exportSize);
    try {
      // A picture with missing letters never becomes a file. Thrown inside the try, so the bitmap
      // is still closed.
      if (!hasAllLetters) throw new LettersMissing('Some letters could not be fetched');
      const png = await encode(bitmap);
      return new File([png], wallpaperExportFileName(request), { type: 'image/png' });
    } finally {
      // Frees the pixels at once, after success and failure alike.
      bitmap.close();
    }
  }

  /** To be called within a tap. */
  async save({ pair, usageName, text }: Wish): Promise<void> {
    // The state turns busy before the first await, so a second tap can't slip in between.
    if (this.state.value !== 'idle') return;
    const startMs = performance.now();
    const { wallpapers } = this.#parts.platform;
    // Declared outside the try because the catch picks its message by how far the save had come.
    let target: WallpaperTarget | 'save' | undefined;
    let outcome: Outcome | undefined;
    this.state.value = 'busy';
    try {
      // Where wallpapers can't be set there is nothing to ask, and the files go straight to the
      // gallery.
      target = (await wallpapers.isSupported()) ? await this.#askTarget(text) : 'save';
      if (target === undefined) outcome = 'cancel';
      else if (!this.#isClosed) {
        const files = await this.#filesOf(pair);
        // After leaving, the list may be short, and #set relies on both files being there. The
        // finally still runs and, with no outcome, logs nothing.
        if (this.#isClosed) return;
        outcome =
          target === 'save' ? await this.#keep(files, text) : await this.#set(files, target);
      }
    } catch (error) {
      console.warn(`wallpaper save failed: ${error}`);
      outcome = 'fail';
      this.#tell((words) => words(failureText(error, target)));
    } finally {
      if (outcome) {
        // Includes the time spent on the sheet. Kept between 0 and 60,000 ms: a save of 75 seconds
        // is logged as 60,000.
        const ms = clamp(Math.round(performance.now() - startMs), 0, 60_000);
        logUsage('wallpaper_save', { preset: usageName, outcome, ms });
      }
      this.state.value = 'idle';
    }
  }

  async #filesOf(pair: ScreenPair): Promise<readonly File[]> {
    this.state.value = 'preparing';
    const files: File[] = [];
    for (const request of pair) {
      // Stops between files; save() then discards the incomplete list.
      if (this.#isClosed) break;
      files.push(await this.#fileOf(request));
    }
    this.state.value = 'busy';
    return files;
  }

  #askTarget(text: Text): Promise<WallpaperTarget | 'save' | undefined> {
    return showActionGroups([
      [
        { value: 'lock', label: text('wallpaperTargetLock') },
        { value: 'home', label: text('wallpaperTargetHome') },
        { value: 'both', label: text('wallpaperTargetBoth') },
        { value: 'save', label: text('wallpaperSaveOnly') },
      ],
    ]);
  }

  async #set([lock, home]: readonly File[], target: WallpaperTarget): Promise<Outcome | undefined> {
    const { wallpapers } = this.#parts.platform;
    // Starting from 'applied' lets 'home' pass the second condition without a first call. For
    // 'both' the lock screen goes first, and the home screen follows only if that worked.
    let result: WallpaperApplyResult = 'applied';
    if (target !== 'home') result = await wallpapers.apply(lock!, 'lock');
    if (result === 'applied' && target !== 'lock') {
      // The page may have been left while the lock screen was being set; the second call is then
      // not made and nothing is logged.
      if (this.#isClosed) return undefined;
      result = await wallpapers.apply(home!, 'home');
    }
    const isSet = result === 'applied';
    this.#tell((words) => words(isSet ? appliedTexts[target] : 'wallpaperSetFailed'));
    return isSet ? 'ok' : 'fail';
  }

  async #keep(files: readonly File[], text: Text): Promise<Outcome | undefined> {
    const { wallpapers, lifecycle } = this.#parts.platform;
    const album = text('wallpaperGalleryTitle');
    const saving = wallpapers.saveToGallery(files, album);
    const result = await untilBack<WallpaperSaveResult>(saving, lifecycle, 'dismissed');
    switch (result) {
      case 'savedToAlbum':
        this.#tell((words) => words('wallpaperSavedToPhotos', { detail: album }));
        return 'ok';
      case 'savedWithoutAlbum':
        this.#tell((words) => words('wallpapersSaved'));
        return 'ok';
      case 'dismissed':
        return 'cancel';
      case 'untouched':
        // The files are there now: the next tap takes them.
        return undefined;
      case 'denied':
        // Counts as a failure whatever is answered here, since nothing was saved.
        if (!this.#isClosed) await this.#offerPhotoAccess(text);
        return 'fail';
      case 'failed':
        this.#tell((words) => words('photoSaveFailed'));
        return 'fail';
    }
  }

  async #offerPhotoAccess(text: Text): Promise<void> {
    const title = text('wallpaperPhotoAccessNeeded');
    const label = text('wallpaperOpenSettings');
    if (!(await showActionGroups([[{ value: true, label }]], { title }))) return;
    // Caught here, or save() would report it as a photo that couldn't be saved.
    await this.#parts.platform.wallpapers
      .openAppSettings()
      .catch((error) => console.warn(`open app settings failed: ${error}`));
  }

  #tell(message: Words): void {
    // Asked when the message is due, not when the save began.
    if (!this.#isClosed) showToast(message);
  }
}

function failureText(error: unknown, target: WallpaperTarget | 'save' | undefined) {
  // Comes first, since missing letters can stop any target. An undefined target, from an error
  // before the choice was made, falls through to the wallpaper message.
  if (error instanceof LettersMissing) return 'networkOfflineRetry';
  return target === 'save' ? 'photoSaveFailed' : 'wallpaperSetFailed';
}
