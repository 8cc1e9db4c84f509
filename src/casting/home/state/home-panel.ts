import { numberIn } from '#platform/preferences.ts';
import { DetentDragTracker, type DetentOffsets } from '#ui/gestures/detent-drag-tracker.ts';
import { secondTapMs } from '#ui/gestures/tap-guard.ts';
import { navigationStyleOf } from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, leave, linear } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playPaperSettleCue } from '#ui/sound/play-cues.ts';
import type { HomeDialLayout } from '../plate/home-dial-layout.ts';
import type { HomeCore } from './home-core.ts';
import {
  type DetailKey,
  type FactKind,
  isPanelAtMethodOrFact,
  type MethodPanelFit,
  type PanelStage,
  panelStageOf,
} from './home-view.ts';
import {
  availableStepsFor,
  methodPanelFitFor,
  nearestAvailableStep,
  pageHeight,
  pageStops,
  panelStops,
  usualContentHeight,
  usualPanelBlocks,
} from './panel-steps.ts';

/** How the sections of the full panel appear: with its position, or in a movement of their own. */
export type RevealMode = 'follow' | 'stagger' | 'out';

const stepSpring = {
  spring: { mass: 1, stiffness: 380, damping: 36 },
  tolerance: { distance: 0.001, velocity: 0.01 },
} as const;
const cardSpring = { spring: { mass: 1, stiffness: 600, damping: 49 } } as const;

const tierKey = 'tessavel_method_tier_';
const fadeMs = 150;
const noStops: DetentOffsets = [0, 0, 0];

interface MoveOptions {
  /** In stops per second, as a finger let go of it. */
  readonly velocity?: number | undefined;
}

/** Hears of each move, and whether a page has opened that wasn't there. */
type StageListener = (stage: PanelStage, change: { readonly opensPage: boolean }) => void;

/** The panel of the home screen: where it stands, and how it gets there. */
export class HomePanel {
  /** The day's panel between small, mid and full, 0 to 2. */
  readonly panelTracker = new DetentDragTracker(
    new AnimatedValue(stepSpring),
    () => this.panelStops,
  );
  /** An open page between its steps, 0 to 2. */
  readonly stepTracker = new DetentDragTracker(
    new AnimatedValue({ ...stepSpring, value: 1 }),
    () => this.pageStops,
  );
  /** From the day's panel, 0, to a page, 1. */
  readonly stageProgress = new AnimatedValue();
  /** 1, but while a panel that may not move fades to its next place. */
  readonly flowFade = new AnimatedValue({ value: 1 });
  /** How high the open page is at its steps 0 and 1. */
  readonly pageHeights = [
    new AnimatedValue({ value: 184 }),
    new AnimatedValue({ value: 358 }),
  ] as const;
  readonly revealAnimation = new AnimatedValue();
  revealMode: RevealMode = 'follow';
  /** How far the card is swiped aside: 0 to -118. */
  readonly cardOffset = new AnimatedValue(cardSpring);

  readonly #core: HomeCore;
  readonly #onStage: StageListener;
  #layout: HomeDialLayout | undefined;
  #stagedAtMs = Number.NEGATIVE_INFINITY;
  #blocks = usualPanelBlocks;
  readonly #contentHeights = new Map<string, number>();
  /** Where each track will be found once it is unseen. */
  readonly #unseenJumps = new Map<AnimatedValue, number>();

  constructor(core: HomeCore, onStage: StageListener) {
    this.#core = core;
    this.#onStage = onStage;
  }

  get layout(): HomeDialLayout | undefined {
    return this.#layout;
  }

  /** The views say here what they are laid out in. */
  setLayout(layout: HomeDialLayout): void {
    const isOtherWindow = this.#layout !== undefined && this.#layout.device !== layout.device;
    this.#layout = layout;
    if (isOtherWindow) this.updateBottomBar();
    this.#fitPage({ jumps: isOtherWindow });
  }

  /** Without the room for a step, an open page goes to another. */
  #fitPage({ jumps }: { readonly jumps: boolean }): void {
    const { detailKey, stepIndex, methodPanelFit: before } = this.#core.now;
    if (detailKey === undefined) return;
    const methodPanelFit = this.methodPanelFitFor(detailKey);
    if (methodPanelFit === before) return;
    this.#core.change({ methodPanelFit });
    this.updateAvailableSteps();
    if (this.stepTracker.dragging) return;
    if (jumps) this.stepTracker.value.jumpTo(this.nearestAvailableStep(stepIndex));
    this.goToStep(stepIndex);
  }

  get blocks(): typeof usualPanelBlocks {
    return this.#blocks;
  }

  /** The views say here how high the panel's blocks have come out. */
  rememberBlocks(measured: Partial<typeof usualPanelBlocks>): void {
    const blocks = { ...this.#blocks, ...measured };
    const names = ['topBlock', 'middleBlock', 'lowerBlock'] as const;
    if (names.every((name) => Math.abs(blocks[name] - this.#blocks[name]) <= 0.5)) return;
    this.#blocks = blocks;
    this.panelTracker.value.notify();
  }

  /** The views say here how high an open page's content and footer are at each of its steps. */
  rememberDetailHeights(key: DetailKey, heights: readonly number[]): void {
    if (!this.#core.isOpen || key !== this.#core.now.detailKey) return;
    if (this.stepTracker.dragging || this.stepTracker.value.isAnimating) return;
    const isNew = heights.filter((height, step) => {
      const before = this.#contentHeights.get(`${key}@${step}`);
      return before === undefined || Math.abs(before - height) > 0.5;
    });
    if (isNew.length === 0) return;
    heights.forEach((height, step) => {
      this.#contentHeights.set(`${key}@${step}`, height);
    });
    this.#fitPage({ jumps: this.stageProgress.value <= 0.2 });
    this.#movePageHeights();
    this.stepTracker.value.notify();
  }

  #contentHeight(key: string, step: number): number {
    return this.#contentHeights.get(`${key}@${step}`) ?? usualContentHeight(key, step);
  }

  /** The height of a page at step 0 or 1. */
  panelPeekHeight(key: string, step: number): number {
    return pageHeight(key, step, this.#contentHeight(key, step));
  }

  /** The upper edge of the day's panel at its three sizes. */
  get panelStops(): DetentOffsets {
    return this.#layout ? panelStops(this.#layout, this.#blocks) : noStops;
  }

  /** The same of the open page at its steps. */
  get pageStops(): DetentOffsets {
    if (!this.#layout) return noStops;
    const { methodPanelFit } = this.#core.now;
    const key = this.#pageKey;
    const [atStep0, atStep1] = this.pageHeights;
    return pageStops(this.#layout, key, methodPanelFit, {
      atStep0: atStep0.value,
      atStep1: atStep1.value,
      contentAtStep2: this.#contentHeight(key, 2),
    });
  }

  get #pageKey(): DetailKey {
    return this.#core.now.detailKey ?? `method:${this.#core.method.key}`;
  }

  get stage(): PanelStage {
    return panelStageOf(this.#core.now);
  }

  /** A second quick tap finds the plate where its control was, and isn't meant for it. */
  get hasJustMoved(): boolean {
    return performance.now() - this.#stagedAtMs < secondTapMs;
  }

  get isAtMethodOrFact(): boolean {
    return isPanelAtMethodOrFact(this.#core.now);
  }

  /** Every move of the panel from one stage to another begins here. */
  setPanelStage(stage: PanelStage, { velocity }: MoveOptions = {}): void {
    const core = this.#core;
    if (stage !== 'small') core.dial.release({ keepProgress: true });
    const wasOpen = this.isAtMethodOrFact;
    const previous = this.stage;
    this.#stagedAtMs = performance.now();
    if (stage === 'method' || stage === 'fact') core.change({ mode: stage });
    else core.change({ mode: 'today', panelSize: panelSizes[stage] });

    if (this.cardOffset.value !== 0)
      void this.cardOffset.springTo(0, { instant: prefersReducedMotion() });
    if (previous === 'full' && stage !== 'full') core.screen.scrollPanelToTop(motionDuration(240));
    this.#movePanel(stage === 'mid' ? 1 : stage === 'full' ? 2 : 0, velocity);

    const isOpen = this.isAtMethodOrFact;
    if (isOpen) this.#movePageHeights();
    if (isOpen && !wasOpen) {
      void this.stageProgress.animateTo(1, { durationMs: motionDuration(320), curve: arrive });
    } else if (wasOpen && !isOpen) {
      void this.#leavePage();
    }
    this.updateBottomBar();
    this.#onStage(stage, { opensPage: isOpen && !wasOpen });
  }

  async #leavePage(): Promise<void> {
    if (this.stepTracker.dragging) this.stepTracker.settle(0);
    const hasLeft = await this.stageProgress.animateTo(0, {
      durationMs: motionDuration(240),
      curve: leave,
    });
    if (!hasLeft || this.isAtMethodOrFact) return;
    this.#core.change({ detailKey: undefined });
    this.updateBottomBar();
  }

  /** The dock makes room for a page until that has left; a rail at the side stays. */
  updateBottomBar(): void {
    const device = this.#layout?.device;
    const isInTheWay = device !== undefined && navigationStyleOf(device) === 'bottomBar';
    const hasPage = this.#core.now.detailKey !== undefined;
    this.#core.services.shell.setBottomBarHidden(hasPage && isInTheWay);
  }

  #movePanel(target: number, velocity: number | undefined): void {
    const track = this.panelTracker.value;
    const from = track.value;
    if (prefersReducedMotion()) {
      this.revealMode = 'follow';
      this.jumpUnseen(track, target);
      return;
    }
    if (velocity !== undefined) {
      this.revealMode = 'follow';
      void this.#springTo(track, target, velocity);
      return;
    }
    if (isAt(track, target)) return;
    const isFall = target < 2 && from > 1.001;
    const durationMs = target === 2 || isFall ? 400 : 320;
    void track.animateTo(target, { durationMs, curve: isFall ? leave : arrive });
    if (target === 2) {
      this.revealMode = 'stagger';
      this.revealAnimation.jumpTo(0);
      void this.revealAnimation.animateTo(1, { durationMs: 580, curve: linear });
    } else if (from > 1.3) {
      this.revealMode = 'out';
      this.revealAnimation.jumpTo(1);
      void this.revealAnimation.animateTo(0, { durationMs: 120, curve: linear });
    }
  }

  /** Moves the open page to one of its steps, or to the nearest that it has. */
  goToStep(step: number, { velocity }: MoveOptions = {}): void {
    const core = this.#core;
    if (core.now.detailKey === undefined) return;
    const target = this.nearestAvailableStep(step);
    core.change({ stepIndex: target });
    core.screen.scrollPageToTop();
    const track = this.stepTracker.value;
    if (prefersReducedMotion()) {
      this.jumpUnseen(track, target);
    } else if (velocity !== undefined) {
      void this.#springTo(track, target, velocity);
    } else if (!isAt(track, target)) {
      const durationMs = target >= 2 || track.value > 1.001 ? 400 : 320;
      void track.animateTo(target, { durationMs, curve: arrive });
    }
  }

  async #springTo(track: AnimatedValue, target: number, velocity: number): Promise<void> {
    const hasArrived = await track.springTo(target, { velocity });
    if (hasArrived && this.#core.isOpen) playPaperSettleCue(this.#core.services.sound);
  }

  /** In place of a movement: out of sight, over there, and back in sight. */
  jumpUnseen(track: AnimatedValue, target: number): void {
    if (isAt(track, target)) {
      this.#unseenJumps.delete(track);
      return;
    }
    const isFading = this.#unseenJumps.size > 0;
    this.#unseenJumps.set(track, target);
    if (!isFading) void this.#fadeOver();
  }

  async #fadeOver(): Promise<void> {
    await this.flowFade.animateTo(0, { durationMs: fadeMs, curve: linear });
    const jumps = [...this.#unseenJumps];
    this.#unseenJumps.clear();
    for (const [track, target] of jumps) track.jumpTo(target);
    await this.flowFade.animateTo(1, { durationMs: fadeMs, curve: linear });
  }

  nearestAvailableStep(step: number): number {
    return nearestAvailableStep(this.stepTracker.allowedDetents, step);
  }

  /** The steps hang on the page, on the room for it, and on where the coins are. */
  updateAvailableSteps(): void {
    const { methodPanelFit, coinsInHand } = this.#core.now;
    const steps = availableStepsFor(this.#pageKey, methodPanelFit, coinsInHand);
    this.stepTracker.allowedDetents = steps;
  }

  methodPanelFitFor(key: DetailKey): MethodPanelFit {
    if (!this.#layout || this.#layout.isSideBySide) return 'none';
    return methodPanelFitFor(this.#layout, key, this.panelPeekHeight(key, 1));
  }

  /** Opens the page at a step; a method's page that is open already stays as high as it is. */
  openPage(detailKey: DetailKey, step: number): void {
    const core = this.#core;
    const wasOpen = this.isAtMethodOrFact;
    const stage = detailKey.startsWith('fact:') ? 'fact' : 'method';
    const staysHigh = core.now.mode === 'method' && stage === 'method';
    const wanted = staysHigh ? Math.max(core.now.stepIndex, step) : step;
    core.change({ detailKey, methodPanelFit: this.methodPanelFitFor(detailKey) });
    this.updateAvailableSteps();
    const target = this.nearestAvailableStep(wanted);
    if (!wasOpen) {
      core.change({ stepIndex: target });
      this.stepTracker.value.jumpTo(target);
    }
    this.setPanelStage(stage);
    if (wasOpen) this.goToStep(target);
  }

  openFact(kind: FactKind): void {
    this.openPage(`fact:${kind}`, 1);
  }

  /** The step at which the user last left a method's page: 0, 1 or 2. */
  methodTier(method: string): number {
    const { preferences } = this.#core.services.settings;
    const stored = numberIn(preferences, this.#tierKeyOf(method));
    return stored ?? (method === 'coins' ? 2 : method === 'dial' ? 0 : 1);
  }

  /** The user wants the open page at that step, and a method's page also the next time. */
  chooseStep(step: number, options?: MoveOptions): void {
    const { method, now, services } = this.#core;
    if (now.mode === 'method')
      void services.settings.preferences.set(this.#tierKeyOf(method.key), step);
    this.goToStep(step, options);
  }

  #tierKeyOf(method: string): string {
    return this.#core.services.settings.userScopedKey(tierKey + method);
  }

  #movePageHeights(): void {
    const { detailKey } = this.#core.now;
    if (detailKey === undefined) return;
    const isShown = this.stageProgress.value > 0.2 && this.isAtMethodOrFact;
    this.pageHeights.forEach((height, step) => {
      const target = this.panelPeekHeight(detailKey, step);
      if (Math.abs(height.value - target) < 0.5) return;
      if (!isShown || prefersReducedMotion()) height.jumpTo(target);
      else void height.animateTo(target, { durationMs: 240, curve: arrive });
    });
  }
}

const panelSizes = { small: 0, mid: 1, full: 2 } as const;

const isAt = (track: AnimatedValue, target: number): boolean =>
  Math.abs(track.value - target) < 0.001;
