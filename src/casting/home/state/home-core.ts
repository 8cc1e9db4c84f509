import { ValueNotifier } from '#base/notifier.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import type { LocationPermissionStatus } from '#place/location/location-permission.ts';
import type { AppServices } from '#services/services.ts';
import { anyTurn } from '../../painters/ring-radians.ts';
import type { CastDialConfig, CastDialEvents } from '../plate/cast-dial.ts';
import { CastDialState } from '../plate/cast-dial-state.ts';
import { type CastInput, castInputProgress, inputAfterMethod } from './cast-input.ts';
import type { CastModeSpec } from './cast-modes.ts';
import { CastSession, type CastStepReason } from './cast-session.ts';
import { castModeOf, type HomeView } from './home-view.ts';

export type HomeServices = Pick<
  AppServices,
  'platform' | 'settings' | 'readings' | 'natal' | 'shell' | 'sound' | 'location' | 'heading'
>;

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

export const isLocationDenied = (status: LocationPermissionStatus): boolean =>
  status === 'denied' || status === 'permanentlyDenied' || status === 'restricted';

function dialConfigOf(view: HomeView): CastDialConfig {
  const { key, sweepDegrees, isDial } = castModeOf(view);
  return {
    methodKey: key,
    required: sweepDegrees * radiansPerDegree,
    settleBeforeCommit: isDial,
    enabled: !view.busy && !view.coinStageActive,
  };
}

/** What all parts of the home screen's state share. */
export class HomeCore {
  readonly services: HomeServices;
  readonly view: ValueNotifier<HomeView>;
  readonly session = new CastSession();
  readonly dial: CastDialState;
  screen: HomeScreen = noScreen;
  /** Whatever has waited asks this before it goes on. */
  isOpen = false;
  /** No other page lies over this one. */
  isActive = false;

  constructor(
    services: HomeServices,
    view: HomeView,
    dialEvents: CastDialEvents,
    chance: () => number,
  ) {
    this.services = services;
    this.view = new ValueNotifier(view);
    // From the same place at each start, one cast a day would lead to the same few signs.
    const turn = anyTurn(chance);
    this.dial = new CastDialState(services.sound, dialConfigOf(view), dialEvents, { turn });
  }

  get now(): HomeView {
    return this.view.value;
  }

  /** Somebody may be looking at it, so sensors may be read. */
  get isAwake(): boolean {
    const { lifecycle } = this.services.platform;
    return this.isOpen && this.isActive && lifecycle.state.value === 'resumed';
  }

  get method(): CastModeSpec {
    return castModeOf(this.now);
  }

  /** The next cast is by another method. */
  changeMethod(methodIndex: number): void {
    const { castInput } = this.now;
    const isOther = methodIndex !== this.now.methodIndex;
    this.change({
      methodIndex,
      castInput: isOther ? inputAfterMethod(castInput, this.method.key) : castInput,
    });
  }

  change(part: Partial<HomeView>): void {
    this.view.value = { ...this.now, ...part };
    this.dial.configure(dialConfigOf(this.now));
  }

  changeInput(part: Partial<CastInput>): void {
    this.change({ castInput: { ...this.now.castInput, ...part } });
  }

  /** Opens the session of the chosen method, unless one is under way that goes on. */
  selectCastMethod({ restart = false } = {}): void {
    const { key } = this.method;
    if (this.session.method !== key) this.session.end(this.castProgress);
    this.session.start(key, { restart });
    this.checkObservedLocation();
  }

  /** How much was put in for the session's method and would be lost. */
  get castProgress(): number {
    const { castInput, coinsResultSign } = this.now;
    const { method } = this.session;
    if (method === 'coins' && coinsResultSign && castInput.coins.length === 6) return 0;
    return castInputProgress(castInput, method);
  }

  /** Without the device's place a compass can't be turned to true north. */
  checkObservedLocation(): void {
    if (this.method.key !== 'observed' || this.session.method !== 'observed') return;
    if (isLocationDenied(this.services.location.permissionStatus))
      this.logCastFallback('location_denied');
  }

  /** The method has to do without something that the device or the user denies. */
  logCastFallback(reason: CastStepReason): void {
    const progress = castInputProgress(this.now.castInput, this.method.key);
    this.session.log('fallback', progress, reason);
  }
}
