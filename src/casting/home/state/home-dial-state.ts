import { ValueNotifier } from '#base/notifier.ts';
import { pause } from '#base/pause.ts';
import { degreesPerRadian } from '#calendar/angles.ts';
import { solarTermIndexOf } from '#calendar/solar-terms.ts';
import { recordMethodChoice } from '#guidance/method-choice.ts';
import type { Text } from '#l10n/text.ts';
import { openRoute, prepareRoute } from '#services/routes.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import { playTickCue } from '#ui/sound/play-cues.ts';
import { PlateLightSource } from '../../painters/plate-flash.ts';
import { HomeCoins } from '../coins/home-coins.ts';
import {
  CastFlow,
  type ComputeSign,
  type OpenResultOptions,
  type OpenSignViewer,
  type PromptHolds,
} from '../flow/cast-flow.ts';
import { CastGate } from '../flow/cast-gate.ts';
import { markCastDrawn } from '../flow/first-cast.ts';
import { WaitingCast } from '../flow/waiting-cast.ts';
import type { CastDialEvents, DialSlot, DialValues } from '../plate/cast-dial.ts';
import { dialInputsFromReading, readRings } from '../plate/dial-values.ts';
import { AmbientHint, skyStateNow } from './ambient-hint.ts';
import { clearCastInput, withHintedScene, withoutHintedScene } from './cast-input.ts';
import { castModes, methodIndexOf } from './cast-modes.ts';
import { HeadingWatch } from './heading-watch.ts';
import { HomeCore, type HomeScreen, type HomeServices } from './home-core.ts';
import { type DailyHistory, dailyHistory, HomeDay, isTodayCoveredByDaily } from './home-day.ts';
import { HomeHints } from './home-hints.ts';
import { HomeInputs } from './home-inputs.ts';
import { HomeLife } from './home-life.ts';
import { HomePanel } from './home-panel.ts';
import { type HomeView, isCastUnderWay, isMethodPageOpen, type PanelStage } from './home-view.ts';
import { initialHomeView } from './initial-home-view.ts';
import { InputReset } from './input-reset.ts';
import { ObserverPlace } from './observer-place.ts';
import { isKeyboardUp } from './panel-steps.ts';
import { placeOfLastCast } from './place-of-last-cast.ts';
import { takeUnfinishedCast } from './unfinished-cast.ts';

export interface HomeDialParts {
  readonly services: HomeServices;
  readonly openSignViewer: OpenSignViewer;
  readonly computeSign?: ComputeSign;
  readonly holds?: PromptHolds | undefined;
  readonly onSignKept?: () => void;
  readonly chance?: () => number;
}

const degreesPerTerm = 15;
const clearedMethods = ['time', 'text', 'numbers', 'observed'] as const;

/**
 * The home screen: which method is chosen, what was put in for it, where panel and coins are, and
 * how a cast comes about. Views draw `view` and the animated values, and call what is here.
 */
export class HomeDialState {
  readonly core: HomeCore;
  readonly panel: HomePanel;
  readonly coins: HomeCoins;
  /** Lights the plate up for a moment. */
  readonly flash = new PlateLightSource();
  readonly heading: HeadingWatch;
  readonly observer: ObserverPlace;
  readonly flow: CastFlow;
  readonly gate: CastGate;
  /** What the plate would cast as it stands, and which branch is under its pointer. */
  readonly dialValues: ValueNotifier<DialValues>;
  readonly dialSlot = new ValueNotifier<DialSlot>({ slot: 0, progress: 0 });
  readonly inputs: HomeInputs;
  readonly life: HomeLife;
  readonly hints: HomeHints;

  readonly #day: HomeDay;
  readonly #waiting: WaitingCast;
  readonly #inputReset: InputReset;
  readonly #hint: AmbientHint;
  #text: Text | undefined;
  /** Others have left, and nobody has chosen a place since: whoever signs in has their own. */
  #isPlaceFilled = false;
  #pendingLinkMethod: string | undefined;

  constructor(parts: HomeDialParts) {
    const { services, chance = Math.random } = parts;
    const unfinished = takeUnfinishedCast(services);
    if (unfinished?.isPageOpen) this.#pendingLinkMethod = unfinished.method;
    const dialEvents: CastDialEvents = {
      onPress: () => this.flow.hastenReturn(),
      mayStart: () => this.gate.mayStartSpin(),
      onCommit: () => this.gate.tryStartCast(),
      onValues: (values) => {
        this.dialValues.value = values;
      },
      onSlot: (slot) => {
        this.dialSlot.value = slot;
      },
      onTap: () => {
        const { layout } = this.panel;
        if (layout && isKeyboardUp(layout)) core.screen.dismissKeyboard();
        else if (!this.panel.hasJustMoved) this.collapsePanel();
      },
    };
    this.core = new HomeCore(services, initialHomeView(services, unfinished), dialEvents, chance);
    const { core } = this;
    this.dialValues = new ValueNotifier(dialInputsFromReading(readRings(core.dial.shownRadians)));
    this.panel = new HomePanel(core, (stage, { opensPage }) => {
      if (opensPage) this.#inputReset.drop();
      this.#onStage(stage);
    });
    this.coins = new HomeCoins({
      core,
      panel: this.panel,
      cast: () => this.gate.tryStartCast(),
      chance,
    });
    this.heading = new HeadingWatch(core);
    this.#waiting = new WaitingCast({ core, panel: this.panel, heading: this.heading });
    this.#inputReset = new InputReset({
      isInUse: () =>
        this.panel.isAtMethodOrFact || this.now.busy || this.now.pendingCastMethod !== undefined,
      clear: () => this.#clearInputs(),
    });
    this.#hint = new AmbientHint(core);
    this.#day = new HomeDay(core, {
      maySwitchMethod: () => this.#maySwitchMethod,
      onNewDay: () => {
        if (!this.now.pendingCastMethod) core.dial.release();
        this.#inputReset.ask();
      },
    });
    this.observer = new ObserverPlace(core, {
      onBasis: () => {
        this.#refreshSky();
        this.#hint.maybeShowAmbientHint();
      },
      onSolarPlace: () => this.#day.refreshMomentSnapshot(),
    });
    this.hints = new HomeHints(core, () => this.refreshDialSign({ recheckMethod: true }));
    this.flow = new CastFlow({
      ...parts,
      core,
      panel: this.panel,
      coins: this.coins,
      heading: this.heading,
      observer: this.observer,
      day: this.#day,
      inputReset: this.#inputReset,
      dialValues: () => this.dialValues.value,
      onSignKept: () => {
        this.hints.forget();
        parts.onSignKept?.();
      },
      onFailed: () => {
        // One sees what one has written, and the button to try again.
        if (core.method.needsPage) this.gate.openMethodPage();
        this.#inputReset.retry();
        this.heading.updateHeadingWatch();
      },
      onResultClosed: () => {
        this.#inputReset.retry();
        this.refreshDialSign({ recheckMethod: true });
        this.hints.leave();
        this.applyPendingMethod();
      },
    });
    this.gate = new CastGate({
      core,
      panel: this.panel,
      coins: () => this.coins,
      waiting: this.#waiting,
      castCurrentMethod: (options) => void this.flow.castCurrentMethod(options),
    });
    this.inputs = new HomeInputs(core, this.#day, (part) => {
      // Who goes on writing past midnight keeps what was begun before.
      this.#inputReset.drop();
      if ('place' in part) this.#isPlaceFilled = false;
    });
    this.life = new HomeLife({
      core,
      coins: this.coins,
      heading: this.heading,
      observer: this.observer,
      waiting: this.#waiting,
      day: this.#day,
      hint: this.#hint,
      inputReset: this.#inputReset,
      fillDefaultPlace: () => void this.#fillDefaultPlace(),
      findPlaceAgain: () => void (this.#text && this.observer.findPlaceAgain(this.#text)),
      onGuestSignedIn: () => {
        if (this.#isPlaceFilled) this.#fillPlace();
      },
      refreshSky: () => this.#refreshSky(),
      refresh: (options) => this.refreshDialSign(options),
      closePage: () => {
        // Who comes back after a long while has not turned the hint down.
        this.hints.forget();
        this.collapsePanel();
      },
      onEntered: () => {
        this.applyPendingMethod();
        this.resetIdleMethod();
      },
      onRest: () => this.hints.noteCovered(),
    });
  }

  /** The plate: it turns, charges and casts. */
  get dial(): HomeCore['dial'] {
    return this.core.dial;
  }

  get view(): HomeCore['view'] {
    return this.core.view;
  }

  get now(): HomeView {
    return this.core.now;
  }

  // Life

  /** Begins to follow time, place, records and the app's life; the returned call ends it. */
  start(): () => void {
    const stop = this.life.start();
    return () => {
      stop();
      this.flow.dispose();
    };
  }

  /** The views hand over what the state asks of them. */
  setScreen(screen: HomeScreen): void {
    this.core.screen = screen;
  }

  /** The texts on screen, by which places are named. */
  setText(text: Text): void {
    const before = this.#text;
    this.#text = text;
    if (!before) void this.#fillDefaultPlace();
    else if (before.localeName !== text.localeName) void this.observer.renamePlace(text);
  }

  async #fillDefaultPlace(): Promise<void> {
    if (this.#text) await this.observer.fillDefaultPlace(this.#text);
  }

  /** As at a start, for somebody else than before. */
  #fillPlace(): void {
    this.#isPlaceFilled = true;
    this.core.changeInput({ place: placeOfLastCast(this.core.services) });
    void this.#fillDefaultPlace();
  }

  #refreshSky(): void {
    const ambientSky = skyStateNow(this.core);
    if (JSON.stringify(ambientSky) !== JSON.stringify(this.now.ambientSky))
      this.core.change({ ambientSky });
  }

  hideAmbientHint(): void {
    this.#hint.hideAmbientHint();
  }

  // The day

  /** Brings the screen up to date with records and time. */
  refreshDialSign({ recheckMethod = false } = {}): void {
    this.#day.refreshDialSign({ recheckMethod });
    this.resetIdleMethod();
    this.#updateUnseenBadge();
  }

  get #maySwitchMethod(): boolean {
    const { busy, resultOpening, pendingCastMethod, mode, panelSize } = this.now;
    const { dial } = this.core;
    const isPlateFree =
      dial.progress === 0 && dial.holdProgress.value === 0 && !dial.spin.isAnimating;
    const isPlateShown = mode === 'today' && panelSize < 2;
    return isPlateFree && isPlateShown && !busy && !resultOpening && !pendingCastMethod;
  }

  /** The screen has come to rest: its method is the one that a cast would be by. */
  resetIdleMethod(): void {
    const { core } = this;
    const { busy, resultOpening } = this.now;
    if (!core.isOpen || busy || resultOpening || this.panel.stage !== 'small') return;
    const { settings, readings } = core.services;
    if (readings.current.hasOwnSigns) void markCastDrawn(settings.preferences);
    core.selectCastMethod();
    if (this.life.hasComeIn) this.hints.noteSeen();
  }

  #updateUnseenBadge(): void {
    const { readings, shell } = this.core.services;
    const { scope } = readings.current;
    const castHere = this.flow.castSignIds(scope);
    if (!this.core.isOpen || this.now.resultOpening || castHere.length === 0) return;
    const onShelf = new Set(readings.current.shelfSignsWithoutExamples.map(({ id }) => id));
    const isUnseen = (id: string) =>
      onShelf.has(id) && !readings.items.findLive(scope, 'local.seen', id);
    shell.setTabBadge('shelf', castHere.some(isUnseen));
  }

  dailyHistory(): DailyHistory {
    return dailyHistory(this.core.services);
  }

  async toggleDayAction(actionKey: string): Promise<void> {
    const { todaySign } = this.now.guidance;
    if (todaySign)
      await this.core.services.readings.current.toggleSignAction(todaySign.id, actionKey);
  }

  // Methods

  /** The user has picked a method. */
  chooseCastMethod(key: string): void {
    this.#askForSensors(key);
    this.#chooseMethod(key);
  }

  #chooseMethod(key: string): void {
    const { core } = this;
    const methodIndex = methodIndexOf(key);
    if (core.now.busy || methodIndex < 0) return;
    // The last card may still be on its way back.
    this.#inputReset.retry();
    playTickCue(core.services.sound);
    const previous = core.method.key;
    if (previous !== key) core.session.end(core.castProgress);
    core.session.start(castModes[methodIndex]!.key, {
      restart: !(key === 'coins' && core.now.coinsResultSign),
    });
    if (key === 'daily' && isTodayCoveredByDaily(core.services))
      core.session.log('blocked', 0, 'already_cast');
    core.changeMethod(methodIndex);
    if (previous === 'observed' && key !== 'observed')
      this.heading.stopHeadingWatch({ keepsPick: false });
    this.#day.refreshMomentSnapshot();
    const { settings, platform } = core.services;
    void recordMethodChoice(settings, key, platform.clock.now());
    if (core.method.isDial && this.panel.layout?.isSideBySide) this.collapsePanel();
    else this.gate.openMethodPage();
    this.refreshDialSign();
  }

  /** Some phones let their sensors be read only after a question, and only inside a tap. */
  #askForSensors(key: string): void {
    if (key === 'coins') void this.coins.shaking.askForMotion();
    if (key === 'observed') void this.heading.askForCompass();
  }

  /** A link leads to a method; it is chosen as soon as the screen is there for it. */
  requestMethodFromLink(key: string): void {
    if (this.now.busy || methodIndexOf(key) < 0) return;
    this.#pendingLinkMethod = key;
    this.applyPendingMethod();
  }

  applyPendingMethod(): void {
    const key = this.#pendingLinkMethod;
    const isReady = this.life.hasComeIn && !this.now.resultOpening;
    if (key === undefined || !isReady) return;
    this.#pendingLinkMethod = undefined;
    this.#chooseMethod(key);
  }

  /** For taps. */
  openMethodPage(): void {
    this.#askForSensors(this.core.method.key);
    this.gate.openMethodPage();
  }

  /** Back to the plate. */
  collapsePanel(): void {
    if (this.panel.stage === 'small') return;
    const isAtMethod = this.now.mode === 'method';
    this.core.screen.dismissKeyboard();
    this.panel.setPanelStage('small');
    if (isAtMethod) this.hints.leave();
    else this.hints.forget();
  }

  /** What Back does on this screen. False when there is still something for the next Back. */
  stepBack(): boolean {
    if (this.now.pendingCastMethod !== undefined) {
      const leadsToPage = this.#waiting.takeBack();
      if (leadsToPage) this.gate.openMethodPage();
      return !leadsToPage;
    }
    if (isCastUnderWay(this.now) || this.panel.stage === 'small') return false;
    this.collapsePanel();
    return true;
  }

  /** From the term's facts to its page in the atlas, whose ring goes on from where the plate is. */
  async openTermDetail(): Promise<void> {
    const { core } = this;
    const term = solarTermIndexOf(this.now.momentSnapshot.termStatus.current);
    const ringAngle = degreesPerTerm * (term + 1) + core.dial.turn * degreesPerRadian;
    core.services.sound.selectionHaptic();
    prepareRoute('atlasTerm');
    this.collapsePanel();
    await pause(motionDuration(240));
    if (core.isOpen) void openRoute('atlasTerm', { term, ringAngle });
  }

  #onStage(stage: PanelStage): void {
    const { core } = this;
    if (!isMethodPageOpen(core.now) && !isCastUnderWay(core.now))
      core.change({ castInput: withoutHintedScene(core.now.castInput) });
    this.coins.putCoinsBackUnlessCoinsAtMethod();
    this.coins.shaking.follow();
    this.coins.updateCoinStage();
    this.heading.updateHeadingWatch();
    if (stage !== 'small') {
      this.hints.noteCovered();
      this.#waiting.callOff();
      return;
    }
    this.#inputReset.retry();
    this.refreshDialSign();
  }

  #clearInputs(): void {
    const { core } = this;
    core.session.end(core.castProgress);
    this.heading.stopHeadingWatch({ keepsPick: false });
    const { leftBy, ...castInput } = clearedMethods.reduce(clearCastInput, core.now.castInput);
    core.change({ castInput });
    if (leftBy !== undefined) this.#fillPlace();
    this.#day.refreshMomentSnapshot();
    this.coins.clear();
  }

  // Casting

  tryStartCast(options: { readonly withCue?: boolean } = {}): boolean {
    return this.gate.tryStartCast(options);
  }

  /** For taps: casts from the plate, or opens the page on which something is missing. */
  startCastFromPill(): void {
    if (!isMethodPageOpen(this.now)) this.#askForSensors(this.core.method.key);
    this.gate.startCastFromPlate();
  }

  /** For taps: shows a sign. */
  openCastResult(sign: SignResult, options?: OpenResultOptions): void {
    this.flow.hastenReturn();
    void this.flow.openCastResult(sign, options);
  }

  /** What the round button of the card under the plate does; a hint may show the card's back. */
  followGuidance({ face }: Pick<OpenResultOptions, 'face'> = {}): void {
    const { action, rule } = (this.now.frozenGuidance ?? this.now.guidance).choice;
    this.flow.hastenReturn();
    this.hints.follow();
    if (action !== 'cast') this.openTodaySign({ opensNote: action === 'writeNote', face });
    else {
      // The day's own question looks back on the day.
      const isQuestion = rule === 'R6' && this.core.method.key === 'text';
      if (isQuestion)
        this.core.change({ castInput: withHintedScene(this.now.castInput, 'review') });
      this.startCastFromPill();
    }
  }

  /** Opens the sign that the coins gave, unless it was taken off the shelf. */
  openCoinsResult(): void {
    const { core } = this;
    const { coinsResultSign, busy, resultOpening } = core.now;
    if (!coinsResultSign || busy || resultOpening) return;
    const sign = core.services.readings.current.shelfSignsOrSamples.find(
      ({ id }) => id === coinsResultSign.id,
    );
    if (sign) this.openCastResult(sign, { entrance: 'pill' });
    else core.change({ coinsResultSign: undefined });
  }

  /** Today's sign, from the card under the plate. */
  openTodaySign(options: Pick<OpenResultOptions, 'opensNote' | 'face'> = {}): void {
    const { todaySign } = this.now.guidance;
    if (todaySign) this.openCastResult(todaySign, options);
  }
}
