import { ArgumentError } from '#base/argument-error.ts';
import { tellCaughtError } from '#base/caught-errors.ts';
import { pause } from '#base/pause.ts';
import { logUsage } from '#base/usage-log.ts';
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { trueSolarTimeEnabled } from '#place/location/solar-observer.ts';
import { prepareRoute } from '#services/routes.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import type { CastingRequest, CastMethod } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { ensureSeedId } from '#store/settings/seed-id.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { playStrike } from '#ui/sound/play-cues.ts';
import type { HomeCoins } from '../coins/home-coins.ts';
import type { DialValues } from '../plate/cast-dial.ts';
import { castInputProgress, clearCastInput } from '../state/cast-input.ts';
import { chosenTimeOf } from '../state/cast-moment.ts';
import type { HeadingWatch } from '../state/heading-watch.ts';
import type { HomeCore } from '../state/home-core.ts';
import { guidanceAt, type HomeDay } from '../state/home-day.ts';
import type { HomePanel } from '../state/home-panel.ts';
import type { ResultEntrance } from '../state/home-view.ts';
import type { InputReset } from '../state/input-reset.ts';
import { type ObserverPlace, placeForObserver } from '../state/observer-place.ts';
import { isKeyboardUp } from '../state/panel-steps.ts';
import { noteChosenCity } from '../state/place-of-last-cast.ts';
import { castingRequestOf } from './casting-request-of.ts';
import { hasCastBefore, markCastDrawn } from './first-cast.ts';

/** Shows a sign over the home screen, and completes when it has been closed. */
export type OpenSignViewer = (sign: SignResult, options: SignViewerOptions) => Promise<void>;

/** Prompts that would disturb a cast wait while one is held. */
export interface PromptHolds {
  acquireHold(name: 'home_cast'): void;
  releaseHold(name: 'home_cast'): void;
}

export interface CastContext {
  /** What was cast before, so that the day's actions don't repeat themselves. */
  readonly readings: ScopeReadings;
  /** In degrees; the seasons hang on it. */
  readonly latitude: number | undefined;
}

/** Gives a cast its sign; here the day's actions and its evening question join the request. */
export type ComputeSign = (request: CastingRequest, context: CastContext) => SignResult;

export interface OpenResultOptions
  extends Pick<SignViewerOptions, 'opensNote' | 'face' | 'revealPlay'> {
  readonly entrance?: ResultEntrance;
}

export interface CastFlowParts {
  readonly core: HomeCore;
  readonly panel: HomePanel;
  readonly coins: HomeCoins;
  readonly heading: HeadingWatch;
  readonly observer: ObserverPlace;
  readonly day: HomeDay;
  readonly inputReset: InputReset;
  readonly dialValues: () => DialValues;
  readonly openSignViewer: OpenSignViewer;
  readonly computeSign?: ComputeSign | undefined;
  readonly holds?: PromptHolds | undefined;
  /** Runs once a sign is kept; nobody waits for it. */
  readonly onSignKept?: (() => void) | undefined;
  /** Runs when a cast has failed, with all that was put in still there. */
  readonly onFailed: () => void;
  /** Runs when a sign was closed and the home screen is itself again. */
  readonly onResultClosed: () => void;
}

const hold = 'home_cast';
/** The glow of the plate is seen at least that long before the sign opens. */
const leastGlowMs = 80;

/** From what was put in to a kept sign that opens. One cast at a time, one open sign at a time. */
export class CastFlow {
  readonly #parts: CastFlowParts;
  /** The signs cast on this screen, each with the scope that keeps it. */
  readonly #castSigns = new Map<string, string>();
  #afterglowTimer: ReturnType<typeof setTimeout> | undefined;
  #hasSignClosed = false;
  /** Makes the screen itself again after the open sign; works once. */
  #endResult = () => {};

  constructor(parts: CastFlowParts) {
    this.#parts = parts;
  }

  /** The signs that were cast on this screen in a scope. */
  castSignIds(scope: string): readonly string[] {
    return [...this.#castSigns].filter(([, own]) => own === scope).map(([id]) => id);
  }

  /** Casts by the chosen method. Whether it may, the cast gate has judged. */
  async castCurrentMethod({ withCue = false } = {}): Promise<void> {
    const { core, coins, heading, holds } = this.#parts;
    if (core.now.busy) return;
    core.selectCastMethod({ restart: true });
    const method = core.method.key;
    const progress = castInputProgress(core.now.castInput, method);
    // Whoever signs in or out meanwhile: the sign belongs to who has cast it.
    const readings = core.services.readings.current;
    const hadSigns = readings.shelfSignsWithoutExamples.length > 0;
    core.change({ busy: true, frozenGuidance: core.now.guidance });
    holds?.acquireHold(hold);
    prepareRoute('signViewer');
    let sign: SignResult | undefined;
    try {
      if (method === 'observed') heading.settle();
      await this.#clearTheWay({ withCue });
      if (!core.isOpen) return;
      const startMs = performance.now();
      const isFirst = !hasCastBefore(core.services.settings.preferences, readings.hasOwnSigns);
      sign = await this.#drawSign(readings);
      this.#castSigns.set(sign.id, readings.scope);
      this.#tidyUp(sign);
      this.#tellOthers(method, isFirst);
      const restMs = leastGlowMs - (performance.now() - startMs);
      if (restMs > 0 && !prefersReducedMotion()) await pause(restMs);
    } catch (error) {
      // Once the sign is kept, it opens whatever else went wrong; a second cast would be another.
      if (sign) console.warn(`After a cast: ${error}`);
      else this.#tellFailure(error, progress);
    } finally {
      const opens = sign !== undefined && core.isOpen;
      core.change({ busy: false, ...(!opens && { frozenGuidance: undefined }) });
      holds?.releaseHold(hold);
      if (core.isOpen) coins.updateCoinStage();
      if (sign && opens) {
        const revealPlay = hadSigns ? 'subsequent' : 'first';
        void this.openCastResult(sign, { entrance: 'plate', revealPlay }).catch((error) =>
          console.warn(`The sign could not be opened: ${error}`),
        );
      } else {
        core.dial.resetAfterCast();
        if (core.isOpen) this.#parts.onFailed();
      }
    }
  }

  /** Lowers what lies over the plate, and lets the plate glow. */
  async #clearTheWay({ withCue }: { readonly withCue: boolean }): Promise<void> {
    const { core, panel } = this.#parts;
    const { mode, detailKey } = core.now;
    const keyboardIsUp = panel.layout !== undefined && isKeyboardUp(panel.layout);
    const isOwnDialPage =
      core.method.isDial && mode === 'method' && detailKey === `method:${core.method.key}`;
    const isQuiet = panel.stage === 'small' || isOwnDialPage;
    const lowers = !isQuiet || keyboardIsUp;
    if (lowers) {
      core.screen.dismissKeyboard();
      panel.setPanelStage('small');
      await pause(motionDuration(320) + 60);
      if (!core.isOpen) return;
    }
    if (withCue) playStrike(core.services.sound);
    if (withCue || lowers) core.dial.pulseDial();
  }

  /** Computes the sign and keeps it. Until that is done, everything that was put in stays. */
  async #drawSign(readings: ScopeReadings): Promise<SignResult> {
    const { core, computeSign } = this.#parts;
    const request = await this.buildCastingRequest(readings.scope);
    const { libraries } = core.services.readings.repository;
    const { observerFix, observerBasis } = core.now;
    const latitude = observerFix ? observerFix.latE2 / 100 : observerBasis.latitude;
    const sign = computeSign
      ? computeSign(request, { readings, latitude })
      : SignEngine.compute(request, libraries.value);
    await readings.restoreSignEntry(sign);
    return sign;
  }

  /** The sign is kept: what led to it goes, but for the coins, which still lie there. */
  #tidyUp(sign: SignResult): void {
    const { core, panel, coins, heading, observer, day, inputReset } = this.#parts;
    const method = core.method.key;
    // What else somebody has left waits for them only until the card is closed.
    if (core.now.castInput.leftBy === undefined) inputReset.drop();
    else inputReset.ask();
    void noteChosenCity(core.services.settings, observer.chosenCityId);
    core.session.markDone();
    if (method === 'coins') coins.markCast(sign);
    else core.change({ castInput: clearCastInput(core.now.castInput, method) });
    if (method === 'observed') heading.stopHeadingWatch({ keepsPick: false });
    if (!core.isOpen) return;
    day.refreshMomentSnapshot();
    core.screen.dismissKeyboard();
    if (panel.stage !== 'small') panel.setPanelStage('small');
    const guidance = guidanceAt(core.services, core.services.platform.clock.now());
    core.change({ guidance: { ...guidance, todaySign: guidance.todaySign ?? sign } });
  }

  #tellOthers(method: CastMethod, isFirst: boolean): void {
    const { core, onSignKept } = this.#parts;
    const { flowId = '' } = core.session;
    void markCastDrawn(core.services.settings.preferences);
    logUsage('draw_sign', { entry: 'home', cast_method: method, first: isFirst, flow_id: flowId });
    onSignKept?.();
  }

  #tellFailure(error: unknown, progress: number): void {
    const { core } = this.#parts;
    const isOutOfRange = error instanceof ArgumentError;
    const reason = isOutOfRange ? 'out_of_range' : 'compute_error';
    core.session.log('fail', progress, reason);
    tellCaughtError(error, { reason: `cast:${core.method.key}:${reason}` });
    console.warn(`Cast error: ${error}`);
    if (!core.isOpen) return;
    showToast(
      (text) =>
        keepFailureText(text, error) ?? text(isOutOfRange ? 'dateOutOfRange' : 'castFailedRetry'),
    );
  }

  async buildCastingRequest(scope: string): Promise<CastingRequest> {
    const { core, day, dialValues } = this.#parts;
    const { settings, platform, readings, natal } = core.services;
    const method = core.method.key;
    const { castInput } = core.now;
    const chosenMs = chosenTimeOf(castInput, method);
    const instantMs = chosenMs ?? platform.clock.now();
    const followsSun =
      trueSolarTimeEnabled(settings) && method !== 'daily' && chosenMs === undefined;
    const solarPlace = followsSun ? await this.#solarPlace() : undefined;
    const { preferences } = settings;
    const { items } = readings;
    const seedId = await ensureSeedId({ preferences, items, now: platform.clock.now }, scope);
    if (core.isOpen) day.refreshMomentSnapshot();
    return castingRequestOf({
      method,
      input: castInput,
      dialValues: dialValues(),
      instantMs,
      device: platform.zone,
      homeTimezone: homeTimeZoneOf(settings, platform.zone),
      dayPolicy: settings.dayPolicy,
      seedId,
      natal: scope === settings.scope ? natal : undefined,
      solarPlace,
    });
  }

  async #solarPlace() {
    const { core, observer } = this.#parts;
    const place = (await placeForObserver(core.services.location)) ?? core.now.observerFix;
    if (place) observer.takeFix(place);
    return place;
  }

  /** Shows a sign over the home screen, and tidies the screen once it is closed. */
  async openCastResult(
    sign: SignResult,
    { entrance = 'button', ...options }: OpenResultOptions = {},
  ): Promise<void> {
    const { core, panel, openSignViewer } = this.#parts;
    if (core.now.resultOpening) return;
    const isStill = prefersReducedMotion();
    const { stage } = panel;
    core.change({ resultOpening: true, resultEntrance: entrance, openingSignId: sign.id });
    clearTimeout(this.#afterglowTimer);
    if (entrance === 'plate' && !isStill)
      this.#afterglowTimer = setTimeout(() => core.dial.afterglow(), 400);
    let isOver = false;
    this.#endResult = () => {
      if (isOver) return;
      isOver = true;
      clearTimeout(this.#afterglowTimer);
      this.#hasSignClosed = false;
      core.change({ resultOpening: false, openingSignId: undefined, frozenGuidance: undefined });
      core.dial.resetAfterCast();
      if (core.isOpen) {
        // Whoever has moved the panel since then wants it where it is.
        const isMoved = panel.stage !== stage || panel.panelTracker.dragging;
        if (!isMoved && stage !== 'small') panel.setPanelStage('small');
        this.#parts.onResultClosed();
      }
    };
    const end = this.#endResult;
    try {
      await openSignViewer(sign, { flies: !isStill && entrance !== 'none', ...options });
      if (isOver) return;
      this.#hasSignClosed = true;
      clearTimeout(this.#afterglowTimer);
      if (core.isOpen) await pause(isStill ? 150 : 320);
      if (core.isOpen && !isOver && entrance === 'plate') core.dial.pulseSoft();
    } finally {
      end();
    }
  }

  /** One sees what to touch next while a closed sign is still on its way back: that ends it. */
  hastenReturn(): void {
    if (!this.#parts.core.now.resultOpening) return;
    const leaving = appLayers.layers.find(
      ({ options, phase }) => options.name === 'signViewer' && phase === 'leaving',
    );
    leaving?.gone();
    if (leaving || this.#hasSignClosed) this.#endResult();
  }

  dispose(): void {
    clearTimeout(this.#afterglowTimer);
  }
}
