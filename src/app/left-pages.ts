import { guestScope } from '#store/records/user-scope.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { appLayers, type Layer } from '#ui/pages/layer-stack.ts';

interface Left {
  readonly owner: string;
  readonly pages: readonly Layer[];
}

const areOpen = ({ pages }: Left): boolean => pages.some(({ isOpen }) => isOpen);

/** The pages that somebody had open when their session ended: they wait there for them alone. */
export class LeftPages {
  readonly #settings: AppSettings;
  #left: Left | undefined;
  readonly end: () => void;

  constructor(settings: AppSettings) {
    this.#settings = settings;
    this.end = appLayers.state.listen(() => {
      if (this.#left && !areOpen(this.#left)) this.#forget();
    });
  }

  /** Another scope has come in after this one. */
  follow(before: string): void {
    const { scope } = this.#settings;
    if (before !== guestScope) {
      this.#left = { owner: before, pages: appLayers.layers };
      if (!areOpen(this.#left)) this.#forget();
    }
    if (scope === guestScope || !this.#left) return;
    if (this.#left.owner !== scope) appLayers.closeAll();
    this.#forget();
  }

  #forget(): void {
    this.#left = undefined;
    this.#settings.forgetPages();
  }
}
