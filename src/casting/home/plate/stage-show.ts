import { radiansPerDegree } from '#calendar/angles.ts';
import type { ContentLanguage } from '#l10n/content-language.ts';
import { isPageAtRest } from '#platform/page-rest.ts';
import { inSpareTime } from '#platform/spare-time.ts';
import { mixColors } from '#ui/color/color.ts';
import { bodyRect, type Size } from '#ui/layout/device-layout.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, easeOut } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import type { CoinStage } from '../../painters/coin-stage.ts';
import { paintCoinStage } from '../../painters/coin-stage-painter.ts';
import type { PlateLightSource } from '../../painters/plate-flash.ts';
import type { SceneLighting } from '../../painters/scene-lighting.ts';
import type { CornerSide, DialCaptions, DialFaceTexts } from './cast-dial.ts';
import type { CastDialState } from './cast-dial-state.ts';
import { plateShare } from './home-dial-layout.ts';
import { PlateArrival } from './plate-arrival.ts';
import { type StageLayout, type StagePiece, stageLayoutFor } from './stage-layout.ts';
import { StagePainter, type StageScene } from './stage-painter.ts';
import type { StagePositions } from './stage-positions.ts';

type PieceName = 'methodRow' | 'todayCard' | 'placeHint' | 'page';

/** Those of the page come and go. */
export interface StageElements extends Partial<Record<PieceName, HTMLElement | null>> {
  readonly scene: HTMLCanvasElement;
  readonly coins: HTMLCanvasElement;
  readonly box: HTMLElement;
  readonly left: HTMLElement;
  readonly right: HTMLElement;
}

interface Actors {
  readonly dial: CastDialState;
  readonly coins: CoinStage;
  readonly flash: PlateLightSource;
}

interface Scenery {
  readonly positions: () => StagePositions;
  readonly skin: Skin;
  readonly lighting: SceneLighting;
  readonly language: ContentLanguage;
  readonly face: DialFaceTexts;
  readonly captions: DialCaptions;
  /** No other main page hides the stage. */
  readonly isSeen: boolean;
}

/** As sharp as eyes can tell; more would only cost memory. */
const sharpest = 3;
const skinFadeMs = 320;
const skyFadeMs = 600;
/** A plate that has stood still for so long is drawn sharply, a stage that moved sooner. */
const settleMs = { turned: 220, moved: 100 } as const;
const pixelRatio = (): number => Math.min(devicePixelRatio, sharpest);

/** So much of a frame goes into the plate's first picture. */
const pieceMs = 16;
const quietMs = 200;
const unseenMs = 1000;
/** How brightly the plate lights up when a cast begins. */
const castFlash = 0.28;
const cornerAngles = { left: 318, right: 44 } as const;

/** Draws the stage once a frame while anything on it moves, and rests when nothing does. */
export class StageShow {
  readonly #elements: StageElements;
  readonly #actors: Actors;
  readonly #painter: StagePainter;
  readonly #cornerPress = new AnimatedValue();
  /** From what was seen before skin or sky changed, 0, to what is there now, 1. */
  readonly #change = new AnimatedValue({ value: 1 });
  readonly #arrival: PlateArrival;
  readonly #stops: readonly (() => void)[];
  #scenery: Scenery | undefined;
  #lastSeen: readonly unknown[] = [];
  #moving = false;
  #isThere = false;
  /** Until the plate stands for the first time, or anything but its opacity has changed. */
  #comesIn = true;
  #settleTimer: ReturnType<typeof setTimeout> | undefined;
  #quietTimer: ReturnType<typeof setTimeout> | undefined;
  #unseenTimer: ReturnType<typeof setTimeout> | undefined;
  #hasWaitedUnseen = false;
  #callOffPreparing = () => {};
  #coinsShown = false;
  #isBlank = true;

  constructor(elements: StageElements, actors: Actors, loadLetters: () => Promise<unknown>) {
    this.#elements = elements;
    this.#actors = actors;
    this.#arrival = new PlateArrival(loadLetters);
    this.#painter = new StagePainter(elements.scene);
    const { opacity } = this.#arrival;
    const moving = [actors.dial, actors.flash, this.#cornerPress, this.#change, opacity];
    const arriving = [glyphCacheGeneration, paperGrainRevision];
    this.#stops = [
      ...moving.map((source) => source.listen(this.moved)),
      ...arriving.map((source) => source.listen(() => this.#afterQuiet(this.moved))),
      actors.dial.lightsUp.listen(() => this.#flash()),
      whenBlank(elements.scene, this.#drawAnew),
    ];
  }

  close(): void {
    for (const stop of this.#stops) stop();
    clearTimeout(this.#settleTimer);
    clearTimeout(this.#quietTimer);
    clearTimeout(this.#unseenTimer);
    this.#callOffPreparing();
    this.#cornerPress.dispose();
    this.#change.dispose();
    this.#arrival.opacity.dispose();
    this.#painter.clear();
    this.#scenery = undefined;
  }

  readonly #drawAnew = (): void => {
    this.#painter.clear();
    this.#isBlank = true;
    this.moved();
  };

  /** Something has another place, size or colour now. */
  readonly moved = (): void => {
    drawThisFrame(this.#draw);
  };

  /** Fonts come in many pieces, and a picture of every state between would be too much work. */
  #afterQuiet(call: () => void): void {
    clearTimeout(this.#quietTimer);
    this.#quietTimer = setTimeout(call, quietMs);
  }

  play(scenery: Scenery): void {
    const before = this.#scenery;
    this.#scenery = scenery;
    if (before && this.#arrival.hasBegun && scenery.isSeen) {
      if (before.skin !== scenery.skin) this.#fadeFromFormer(skinFadeMs);
      else if (before.lighting !== scenery.lighting) this.#fadeFromFormer(skyFadeMs);
    }
    this.moved();
  }

  #flash(): void {
    const { skin, lighting } = this.#scenery ?? {};
    const isUnlit = lighting?.dialLight?.lit === false;
    if (skin && !isUnlit) this.#actors.flash.flash(skin.accentBright, castFlash);
  }

  /** While the left corner is held, its caption lights up. */
  pressCorner(side: CornerSide | undefined): void {
    const isLeft = side === 'left';
    const durationMs = isLeft ? 90 : 160;
    void this.#cornerPress.animateTo(isLeft ? 1 : 0, { durationMs, curve: easeOut });
  }

  #fadeFromFormer(durationMs: number): void {
    this.#painter.keepFormer();
    this.#change.jumpTo(0);
    void this.#change.animateTo(1, { durationMs: motionDuration(durationMs), curve: arrive });
  }

  readonly #draw = (): void => {
    const scenery = this.#scenery;
    // The page may go a frame before its show is closed.
    if (!scenery || !this.#elements.box) return;
    const positions = scenery.positions();
    const layout = stageLayoutFor(positions);
    this.#arrange(layout);
    if (!this.#isDue(scenery)) return;
    const scene = this.#sceneOf(scenery, positions, layout);
    this.#watchMotion(scene);
    if (fitCanvas(this.#elements.scene, scene.size, scene.pixelRatio)) this.#isBlank = true;
    this.#elements.scene.style.left = `${-bodyRect(positions.layout.device).left}px`;
    this.#callOffPreparing();
    if (this.#hasArrived(scene) && this.#isReady(scene, scenery)) {
      const moving = this.#moving && scenery.isSeen;
      this.#painter.draw(scene, { moving, comesIn: this.#comesIn });
      this.#isBlank = false;
      if (!moving) this.#afterQuiet(() => this.#prepareMotion(scene));
    }
    this.#drawCoins(scenery, layout);
  };

  /** Whether there is a plate to be drawn; a finger that turns it doesn't wait for its picture. */
  #hasArrived(scene: StageScene): boolean {
    if (this.#arrival.hasBegun) return true;
    void this.#arrival.fetchLetters(this.moved);
    if (this.#comesIn && this.#isBlank) {
      this.#painter.drawGroundAlone(scene);
      this.#isBlank = false;
      this.moved();
      return false;
    }
    if (this.#comesIn && !this.#arrival.hasLetters) return false;
    const isReady = !this.#comesIn || this.#makeReady(scene);
    if (isReady) this.#arrival.begin();
    this.moved();
    return isReady;
  }

  /** A plate that only has other letters, or that nobody sees, stays as it is until its picture is there. */
  #isReady(scene: StageScene, { isSeen }: Scenery): boolean {
    const isStale = this.#isBlank || !this.#painter.hasColoursOf(scene);
    const hasToShow = this.#moving || this.#comesIn || isStale || isPlaying(scene);
    if ((isSeen && hasToShow) || this.#makeReady(scene)) return true;
    // Nobody may need the time of the next frame either.
    this.#hasWaitedUnseen = isPageAtRest(unseenMs);
    this.moved();
    return false;
  }

  #makeReady(scene: StageScene): boolean {
    const endMs = performance.now() + pieceMs;
    const hasTime = () => performance.now() < endMs;
    return this.#painter.makeReady(scene, hasTime, { comesIn: this.#comesIn });
  }

  /** The first touch is not to wait for the pictures that a turning plate is made of. */
  #prepareMotion(scene: StageScene): void {
    const preparations = [...this.#painter.motionPreparations(scene)];
    this.#callOffPreparing = inSpareTime(() => {
      preparations.shift()?.();
      return preparations.length === 0;
    });
  }

  /** Unseen, it leaves the time to the page that is seen, and follows when that has come to rest. */
  #isDue({ isSeen }: Scenery): boolean {
    clearTimeout(this.#unseenTimer);
    const isDue = isSeen || this.#hasWaitedUnseen;
    this.#hasWaitedUnseen = false;
    if (!isDue)
      this.#unseenTimer = setTimeout(() => {
        this.#hasWaitedUnseen = isPageAtRest(unseenMs);
        this.moved();
      }, unseenMs);
    return isDue;
  }

  #sceneOf(
    { skin, lighting, language, face, captions }: Scenery,
    { layout: home, castFrame }: StagePositions,
    layout: StageLayout,
  ): StageScene {
    const { dial, flash } = this.#actors;
    const body = bodyRect(home.device);
    const { centre } = layout.disc;
    return {
      size: home.device.size,
      pixelRatio: pixelRatio(),
      skin,
      lighting,
      // The ground reaches under a rail beside the body.
      disc: {
        ...layout.disc,
        centre: { x: centre.x + body.left, y: centre.y },
        opacity: layout.disc.opacity * this.#arrival.opacity.value,
      },
      plate: {
        ...face,
        language,
        castFrame,
        ringRadians: dial.shownRadians,
        turnProgress: dial.shownProgress,
        turnScale: dial.required / (2 * Math.PI),
        progressOpacity: dial.chargeVisibility.value,
        pressGlow: dial.pressGlow,
      },
      captions: {
        ...captions,
        leftColour: mixColors(skin.ink, skin.accentBright, this.#cornerPress.value),
      },
      captionsOpacity: layout.captionsOpacity,
      flash,
      flashRadius: layout.flashRadius,
      formerOpacity: 1 - this.#change.value,
    };
  }

  /** Tells whether plate or stage have moved since the last frame, or a moment ago. */
  #watchMotion({ disc, plate }: StageScene): void {
    const { opacity, centre, scale, boxSide } = disc;
    const place = [opacity, centre.x, centre.y, scale, boxSide];
    const seen = [
      ...place,
      ...plate.ringRadians,
      plate.turnProgress,
      plate.progressOpacity,
      plate.pressGlow,
    ];
    const last = this.#lastSeen;
    this.#lastSeen = seen;
    const lastChange = seen.findLastIndex((value, index) => value !== last[index]);
    if (last.length === 0 || lastChange < 0) return;
    if (lastChange > 0) this.#comesIn = false;
    const hasStageMoved = place.some((value, index) => value !== last[index]);
    this.#moving = true;
    this.#isThere = opacity === 1;
    this.#settleIn(hasStageMoved ? settleMs.moved : settleMs.turned);
  }

  /** A plate on which a finger rests may turn again at any moment. */
  #settleIn(delayMs: number): void {
    clearTimeout(this.#settleTimer);
    this.#settleTimer = setTimeout(() => {
      if (this.#actors.dial.isHeld) {
        this.#settleIn(delayMs);
        return;
      }
      this.#moving = false;
      if (this.#isThere) this.#comesIn = false;
      this.moved();
    }, delayMs);
  }

  #arrange(layout: StageLayout): void {
    const { box, left, right } = this.#elements;
    const { centre, scale, boxSide, hidden } = layout.disc;
    const half = (boxSide * scale) / 2;
    const place = `translate(${centre.x - half}px, ${centre.y - half}px) scale(${scale})`;
    setStyle(box, `width: ${boxSide}px; height: ${boxSide}px; transform: ${place}`);
    setInert(box, hidden);
    for (const [corner, side] of [
      [left, 'left'],
      [right, 'right'],
    ] as const) {
      const angle = cornerAngles[side] * radiansPerDegree;
      const radius = (boxSide / 2) * plateShare + (boxSide / 402) * 20;
      const x = boxSide / 2 + radius * Math.sin(angle);
      const y = boxSide / 2 - radius * Math.cos(angle);
      const shown = layout.cornersShown ? '' : '; display: none';
      setStyle(corner, `left: ${x}px; top: ${y}px${shown}`);
    }
    for (const name of ['methodRow', 'todayCard', 'placeHint', 'page'] as const) {
      const element = this.#elements[name];
      if (element) putPiece(element, layout[name]);
    }
  }

  #drawCoins({ skin, positions }: Scenery, layout: StageLayout): void {
    const { coins } = this.#actors;
    const canvas = this.#elements.coins;
    coins.places = layout.coins;
    coins.glowStrength = layout.coinsOpacity;
    const visible = coins.hasVisibleCoins;
    if (!visible && !this.#coinsShown) return;
    this.#coinsShown = visible;
    const { width, screenHeight: height } = positions().layout;
    const ratio = pixelRatio();
    // An unseen canvas keeps no memory.
    fitCanvas(canvas, visible ? { width, height } : { width: 0, height: 0 }, ratio);
    if (!visible) return;
    const pen = canvas.getContext('2d')!;
    pen.setTransform(ratio, 0, 0, ratio, 0, 0);
    pen.clearRect(0, 0, width, height);
    paintCoinStage(pen, coins, skin, performance.now());
  }
}

const isPlaying = ({ plate, flash, formerOpacity }: StageScene): boolean =>
  plate.castFrame !== undefined || flash.shown > 0 || formerOpacity > 0;

/** A canvas that changes its size begins empty; tells whether this one does. */
function fitCanvas(canvas: HTMLCanvasElement, { width, height }: Size, ratio: number): boolean {
  const pixels = { width: Math.round(width * ratio), height: Math.round(height * ratio) };
  if (canvas.width === pixels.width && canvas.height === pixels.height) return false;
  Object.assign(canvas, pixels);
  canvas.style.width = `${pixels.width / ratio}px`;
  canvas.style.height = `${pixels.height / ratio}px`;
  return true;
}

const written = new WeakMap<HTMLElement, string>();

/** The page is laid out again only for what has changed. */
function setStyle(element: HTMLElement, style: string): void {
  if (written.get(element) === style) return;
  written.set(element, style);
  element.style.cssText = style;
}

function setInert(element: HTMLElement, inert: boolean): void {
  if (element.inert !== inert) element.inert = inert;
}

function putPiece(element: HTMLElement, piece: StagePiece): void {
  const { left, top, width, height, bottom, shift = 0, opacity, active } = piece;
  const end = height === undefined ? `bottom: ${bottom}px` : `height: ${height}px`;
  const move = shift === 0 ? '' : `; transform: translateY(${shift}px)`;
  setStyle(
    element,
    `left: ${left}px; top: ${top}px; width: ${width}px; ${end}; opacity: ${opacity}${move}`,
  );
  setInert(element, !active);
}
