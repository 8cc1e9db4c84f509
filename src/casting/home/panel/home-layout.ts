import { ValueNotifier } from '#base/notifier.ts';
import { type DeviceLayout, isShortWindow } from '#ui/layout/device-layout.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive } from '#ui/motion/curves.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { type HomeDialLayout, homeDialLayoutFor } from '../plate/home-dial-layout.ts';
import type { StagePositions } from '../plate/stage-positions.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import { discBottom } from '../state/panel-steps.ts';

const roomForTallCoins = 440;

/** What the home screen is laid out in, while the keyboard comes or goes and blocks are measured. */
export class HomeLayout {
  /** How much of the window the keyboard takes, as it moves. */
  readonly keyboard = new AnimatedValue();
  /** What it was laid out for last; views that look different there are drawn again. */
  readonly device = new ValueNotifier<DeviceLayout | undefined>(undefined);
  readonly #home: HomeDialState;
  #keyboardTarget = 0;

  constructor(home: HomeDialState) {
    this.#home = home;
    this.keyboard.listen(() => this.refresh());
    home.panel.panelTracker.value.listen(() => {
      const { layout, blocks } = home.panel;
      if (layout && layout.topBlockHeight !== blocks.topBlock) this.refresh();
    });
  }

  setWindow(device: DeviceLayout, keyboardHeight: number): void {
    if (keyboardHeight !== this.#keyboardTarget) {
      this.#keyboardTarget = keyboardHeight;
      const durationMs = motionDuration(320);
      void this.keyboard.animateTo(keyboardHeight, { durationMs, curve: arrive });
    }
    this.#layOutFor(device);
    this.device.value = device;
  }

  /** To be called when something that the layout hangs on has another size. */
  refresh(): void {
    if (this.device.value) this.#layOutFor(this.device.value);
  }

  #layOutFor(device: DeviceLayout): void {
    const { panel } = this.#home;
    panel.setLayout(
      homeDialLayoutFor(device, {
        keyboardHeight: this.keyboard.value,
        topBlockHeight: panel.blocks.topBlock,
      }),
    );
  }

  get isKeyboardUp(): boolean {
    return this.#keyboardTarget > 0;
  }

  get current(): HomeDialLayout {
    return this.#home.panel.layout!;
  }
}

/** Where everything on the home screen stands at this moment. */
export function stagePositionsOf(home: HomeDialState, keyboardHeight: number): StagePositions {
  const { panel, coins, now, life } = home;
  const layout = panel.layout!;
  return {
    layout,
    keyboardHeight,
    panelKey: now.detailKey,
    detentTops: panel.panelStops,
    detentPosition: panel.panelTracker.value.value,
    stepTops: panel.pageStops,
    stepPosition: panel.stepTracker.value.value,
    clampedStep: panel.stepTracker.clampedValue,
    stageProgress: panel.stageProgress.value,
    coinStage: coins.stageOpacity.value,
    entrance: life.entrance.value,
    entranceReduced: life.entranceReduced,
    flowFade: panel.flowFade.value,
    reducedMotion: prefersReducedMotion(),
    casting: now.busy,
    coinStageActive: now.coinStageActive,
    shortCardSpace: hasShortCard(layout),
    placeHintHeight: now.ambientHintShowing ? now.placeHintHeight : 0,
    castFrame: coins.castFrame.value,
  };
}

/** Under the small plate there is no room for coins in their full size. */
export const hasShortCard = (layout: HomeDialLayout): boolean =>
  layout.isSideBySide
    ? isShortWindow(layout.device)
    : layout.availableHeight - discBottom(layout) < roomForTallCoins;

/** All that tells of a movement on the home screen. */
export const movingPartsOf = ({ panel, coins, life, view }: HomeDialState) => [
  view,
  life.entrance,
  panel.panelTracker.value,
  panel.stepTracker.value,
  panel.stageProgress,
  panel.flowFade,
  ...panel.pageHeights,
  ...coins.movingParts,
  coins.castFrame,
];
