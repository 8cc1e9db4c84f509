import { ValueNotifier } from '#base/notifier.ts';
import { logUsage } from '#base/usage-log.ts';
import type { Lifecycle } from '#platform/lifecycle.ts';
import type { ShareResult, Sharing } from '#platform/sharing.ts';
import { isSaved, type WallpaperSaveResult, type WallpaperService } from '#platform/wallpapers.ts';
import type { Edges } from '#platform/window.ts';
import { encodePng } from './encode-png.ts';
import { shareTargetChannel } from './share-target.ts';
import { untilBack } from './until-back.ts';

export type ShareKind = 'sign' | 'birth';

/** What somebody wanted to do with a picture. */
export type PictureWish = 'share' | 'save';

/** Notes where a picture went; nothing for who thought better of it. */
function logShareResult(kind: ShareKind, { status, target }: ShareResult): void {
  if (status === 'dismissed') return;
  const channel = status === 'shared' ? shareTargetChannel(target) : undefined;
  logUsage('share', { kind, ...(channel && { channel }) });
}

interface PictureShareParts {
  readonly platform: {
    readonly sharing: Sharing;
    readonly wallpapers: Pick<WallpaperService, 'saveToGallery'>;
    readonly lifecycle: Pick<Lifecycle, 'state'>;
  };
  readonly kind: ShareKind;
  readonly onFailed: (wish: PictureWish) => void;
  readonly onSaved: () => void;
  readonly encode?: (canvas: HTMLCanvasElement) => Promise<Blob>;
}

type Picture = { readonly canvas: HTMLCanvasElement; readonly name: string };

/**
 * Hands a picture to the device. Phones open their share sheet only straight from a tap, so its file
 * is made as soon as the picture stands; the file of an earlier picture never goes out.
 */
export class PictureShare {
  readonly state = new ValueNotifier<'preparing' | 'ready' | 'busy'>('preparing');
  readonly #parts: PictureShareParts;
  #picture: Picture | undefined;
  #file: File | undefined;

  constructor(parts: PictureShareParts) {
    this.#parts = parts;
  }

  /** Another picture is on its way. */
  expect(): void {
    this.#picture = undefined;
    this.#file = undefined;
    this.state.value = 'preparing';
  }

  async take(picture: Picture): Promise<void> {
    this.#picture = picture;
    this.#file = undefined;
    this.state.value = 'preparing';
    const file = await this.#writeSharePng(picture).catch((error) => {
      console.warn(`share failed: ${error}`);
    });
    if (this.#picture !== picture) return;
    this.#file = file ?? undefined;
    this.state.value = 'ready';
  }

  async #writeSharePng({ canvas, name }: Picture): Promise<File> {
    const { encode = encodePng } = this.#parts;
    return new File([await encode(canvas)], name, { type: 'image/png' });
  }

  /** To be called within a tap. */
  async share(origin?: Edges): Promise<void> {
    const { sharing, lifecycle } = this.#parts.platform;
    await this.#hand('share', async (file) => {
      const shared = sharing.share([file], origin);
      logShareResult(this.#parts.kind, await untilBack(shared, lifecycle, { status: 'dismissed' }));
    });
  }

  /** To be called within a tap: some phones lead to their photos by the share sheet. */
  async save(): Promise<void> {
    const { wallpapers, lifecycle } = this.#parts.platform;
    await this.#hand('save', async (file) => {
      const saving = wallpapers.saveToGallery([file], '');
      const result = await untilBack<WallpaperSaveResult>(saving, lifecycle, 'dismissed');
      if (result === 'dismissed') return;
      if (!isSaved(result)) throw new Error(`The picture was not saved: ${result}`);
      logUsage('share', { kind: this.#parts.kind, channel: 'save_image' });
      this.#parts.onSaved();
    });
  }

  async #hand(wish: PictureWish, give: (file: File) => Promise<void>): Promise<void> {
    const picture = this.#picture;
    if (this.state.value !== 'ready' || !picture) return;
    if (!this.#file) {
      // Making the file failed before; the tap after this one can share it.
      this.#parts.onFailed(wish);
      await this.take(picture);
      return;
    }
    this.state.value = 'busy';
    try {
      await give(this.#file);
    } catch (error) {
      console.warn(`${wish} failed: ${error}`);
      this.#parts.onFailed(wish);
    }
    if (this.#picture === picture) this.state.value = 'ready';
  }
}
