import { ValueNotifier } from '#base/notifier.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { ShownSkin } from '#ui/skin/shown-skin.ts';
import type { SkinType } from '#ui/skin/skins.ts';
import type { BodyFont } from '#ui/text/body-font.ts';

/**
 * The skin and body font on screen. A choice shows at once and is stored behind it; what can't be
 * stored is taken back.
 */
export class Appearance {
  readonly skin: ShownSkin;
  readonly bodyFont: ValueNotifier<BodyFont>;
  readonly #settings: AppSettings;
  #unstoredChoices = 0;

  constructor(settings: AppSettings) {
    this.#settings = settings;
    this.skin = new ShownSkin(settings.skinKind);
    this.bodyFont = new ValueNotifier(settings.bodyFont);
  }

  async setSkin(kind: SkinType): Promise<void> {
    if (kind === this.skin.kind) return;
    void this.skin.fadeTo(kind);
    this.#unstoredChoices += 1;
    try {
      await this.#settings.setSkin(kind);
      this.#unstoredChoices -= 1;
    } catch (error) {
      this.#unstoredChoices -= 1;
      this.followSettings();
      throw error;
    }
  }

  /** For a skin that was chosen elsewhere. A choice made here may be newer than what is stored. */
  followSettings(): void {
    if (this.#unstoredChoices === 0) void this.skin.fadeTo(this.#settings.skinKind);
  }

  /** False when it could not be stored, and is as it was. */
  async setBodyFont(font: BodyFont): Promise<boolean> {
    this.bodyFont.value = font;
    const isStored = await this.#settings.setBodyFont(font);
    if (!isStored) this.bodyFont.value = this.#settings.bodyFont;
    return isStored;
  }
}
