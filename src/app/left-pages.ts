import { guestScope } from '#store/records/user-scope.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { appLayers, type Layer } from '#ui/pages/layer-stack.ts';

/** The pages that somebody had open when their session ended: they wait there for them alone. */
export class LeftPages {
  readonly #settings: AppSettings;
  #owner = guestScope;
  #pages: readonly Layer[] = [];
  #stopWatching = () => {};

  constructor(settings: AppSettings) {
    this.#settings = settings;
  }

  /** Another scope has come in after this one. */
  follow(before: string): void {
    const { scope } = this.#settings;
    if (before !== guestScope) this.#leave(before);
    if (scope === guestScope) return;
    const isOthers = this.#owner !== guestScope && this.#owner !== scope;
    if (isOthers && this.#pages.some(({ isOpen }) => isOpen)) appLayers.closeAll();
    this.#forget();
  }

  #leave(owner: string): void {
    this.#forget();
    this.#owner = owner;
    this.#pages = appLayers.layers.filter(({ isOpen }) => isOpen);
    const look = () => {
      if (!this.#pages.some(({ isOpen }) => isOpen)) this.#forget();
    };
    this.#stopWatching = appLayers.state.listen(look);
    look();
  }

  #forget(): void {
    this.#stopWatching();
    this.#stopWatching = () => {};
    this.#owner = guestScope;
    this.#pages = [];
    this.#settings.forgetPages();
  }
}
