import { ValueNotifier } from '#base/notifier.ts';
import type { AppServices } from '#services/services.ts';
import { type CastInput, castInputProgress } from './cast-input.ts';
import type { CastModeSpec } from './cast-modes.ts';
import { CastSession, type CastStepReason } from './cast-session.ts';
import { castModeOf, type HomeView } from './home-view.ts';

export type HomeServices = Pick<
  AppServices,
  'platform' | 'settings' | 'readings' | 'shell' | 'sound' | 'location' | 'heading'
>;

/** What the state asks of the plate, while one is on the screen. */
export interface DialControls {
  /** Ends a press, a spin or a partial turn; animated, the turn unwinds. */
  release(options?: { readonly animated?: boolean }): void;
  /** Lets go of a press that waited for another page to close. */
  fadePress(): void;
  /** Turns by itself as far as a cast needs, and casts. */
  spinForCast(): void;
  /** The glow of a cast that begins. */
  pulseDial(): void;
  /** The glow that a sign leaves behind when it returns to the plate. */
  pulseSoft(): void;
  /** The glow goes out while a sign rises from the plate. */
  fadeGlow(): void;
  /** Ready for the next cast. */
  resetAfterCast(): void;
  /** Neither turned nor touched. */
  readonly isIdle: boolean;
}

/** What the state asks of the views. */
export interface HomeScreen {
  dismissKeyboard(): void;
  /** Brings what scrolls in the panel back to its top. */
  scrollPanelToTop(durationMs: number): void;
  scrollPageToTop(): void;
}

const noScreen: HomeScreen = {
  dismissKeyboard() {},
  scrollPanelToTop() {},
  scrollPageToTop() {},
};

/** What all parts of the home screen's state share. */
export class HomeCore {
  readonly services: HomeServices;
  readonly view: ValueNotifier<HomeView>;
  readonly session = new CastSession();
  screen: HomeScreen = noScreen;
  dial: DialControls | undefined;
  /** Whatever has waited asks this before it goes on. */
  isOpen = false;

  constructor(services: HomeServices, view: HomeView) {
    this.services = services;
    this.view = new ValueNotifier(view);
  }

  get now(): HomeView {
    return this.view.value;
  }

  get method(): CastModeSpec {
    return castModeOf(this.now);
  }

  change(part: Partial<HomeView>): void {
    this.view.value = { ...this.now, ...part };
  }

  changeInput(part: Partial<CastInput>): void {
    this.change({ castInput: { ...this.now.castInput, ...part } });
  }

  /** The method has to do without something that the device or the user denies. */
  logCastFallback(reason: CastStepReason): void {
    const progress = castInputProgress(this.now.castInput, this.method.key);
    this.session.log('fallback', progress, reason);
  }
}
