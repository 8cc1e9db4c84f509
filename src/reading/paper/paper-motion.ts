import { clamp, lerp } from '#base/numbers.ts';
import { type Color, cssColor, mixColors } from '#ui/color/color.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut, leave, linear } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { cardColors } from '../card/drawing/card-styles.ts';
import { cardSize } from '../card/viewer/full-sign-layout.ts';
import {
  during,
  foldMs,
  type SignCardPose,
  signCardPoseClosing,
  signCardPoseOpening,
  signCardPoseReturning,
  unfoldMs,
} from './card-pose.ts';

interface Entrance {
  readonly startMs: number;
  readonly lengthMs: number;
  /** From how far below its place it comes. */
  readonly rise: number;
  /** How long it takes to be seen in full. */
  readonly appearMs: number;
  /** While the paper folds. */
  readonly fade: { readonly startMs: number; readonly lengthMs: number };
  /** How far it sinks while the paper folds. */
  readonly sinks: number;
}

const fadeAtOnce = { startMs: 0, lengthMs: 120 };
/** What lies over the writing hides it until that has gone. */
const fadeLast = { startMs: 120, lengthMs: 40 };

const entrances = {
  block: { startMs: 160, lengthMs: 220, rise: 10, appearMs: 220, fade: fadeAtOnce, sinks: 0 },
  header: { startMs: 220, lengthMs: 200, rise: -4, appearMs: 200, fade: fadeLast, sinks: 0 },
  // From below the edge, for the writing never to be seen through it.
  foot: { startMs: 400, lengthMs: 200, rise: 128, appearMs: 16, fade: fadeLast, sinks: 16 },
  shade: { startMs: 400, lengthMs: 200, rise: 0, appearMs: 200, fade: fadeAtOnce, sinks: 0 },
} as const satisfies Record<string, Entrance>;

export type PaperLayerKind = keyof typeof entrances;
const layerKinds = Object.keys(entrances) as PaperLayerKind[];

/** Blocks come one after the other, from the top of the window down. */
const blocksMs = 220;

interface Box {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export interface PaperParts {
  readonly frame: HTMLElement;
  /** The card that grows, below all that is written on the paper. */
  readonly ground: HTMLElement;
  /** The whole page, of which only what lies on the card is seen. */
  readonly page: HTMLElement;
  /** A picture of the card as it was. */
  readonly face: HTMLCanvasElement;
}

export interface PaperLook {
  readonly paper: Color;
  readonly isDark: boolean;
}

/** What the paper looked like when it was sent another way. */
interface Turn {
  readonly pose: SignCardPose;
  /** How much of each layer there was. */
  readonly fades: Readonly<Partial<Record<PaperLayerKind, number>>>;
  readonly opened: number;
}

type Way = 'unfolding' | 'folding' | 'returning';

const revealMs = 600;
const pulseMs = 280;
const stillMs = 150;
const cardRadius = 6;

/** On dark ground a card turns brown before it turns dark. */
function groundColor(mix: number, { paper, isDark }: PaperLook): Color {
  const card = cardColors.paper;
  if (!isDark) return mixColors(card, paper, mix);
  const between = mixColors(mixColors(card, paper, 0.5), 0xff5a4f44, 0.5);
  return mix < 0.5 ? mixColors(card, between, 2 * mix) : mixColors(between, paper, 2 * mix - 1);
}

/**
 * Unfolds a card into a paper, and back onto the card wherever that is by then. The page is laid
 * out once, in its full size; only what moves is drawn on each frame.
 */
export class PaperMotion {
  /** How much of the paper has come. */
  readonly #opened = new AnimatedValue();
  /** What is written on it comes with a clock of its own. */
  readonly #revealed = new AnimatedValue();
  readonly #layers = new Map<HTMLElement, { kind: PaperLayerKind; top?: number }>();
  readonly #pulse: () => void;
  #parts: PaperParts | undefined;
  #look: PaperLook = { paper: cardColors.paper, isDark: false };
  #card: Box | undefined;
  #way: Way = 'unfolding';
  #turn: Turn = { pose: signCardPoseOpening(0), fades: {}, opened: 0 };
  #isWritten = false;
  #hasPulsed = false;

  constructor(pulse: () => void) {
    this.#pulse = pulse;
    for (const value of [this.#opened, this.#revealed]) value.listen(() => this.#drawSoon());
  }

  attach(parts: PaperParts, look: PaperLook): void {
    this.#parts = parts;
    this.#look = look;
    this.#draw();
  }

  addLayer(element: HTMLElement, kind: PaperLayerKind): () => void {
    this.#layers.set(element, { kind });
    this.#drawSoon();
    return () => {
      this.#layers.delete(element);
    };
  }

  /** True once it lies open, false when something came in between. */
  async open(card: Box | undefined): Promise<boolean> {
    this.#begin(this.#opened.value > 0 ? 'returning' : 'unfolding', card);
    if (this.#isWritten) this.#reveal();
    const left = 1 - this.#opened.value;
    const durationMs = (prefersReducedMotion() ? stillMs : unfoldMs) * left;
    return this.#opened.animateTo(1, { durationMs, curve: linear });
  }

  /** What is written on the paper is there, and may appear. */
  showWriting(): void {
    this.#isWritten = true;
    if (this.#way !== 'folding') this.#reveal();
  }

  #reveal(): void {
    const left = prefersReducedMotion() ? 0 : 1 - this.#revealed.value;
    void this.#revealed.animateTo(1, { durationMs: revealMs * left, curve: linear });
  }

  async close(card: Box | undefined): Promise<boolean> {
    this.#begin('folding', card);
    this.#revealed.stop();
    const durationMs = (prefersReducedMotion() ? stillMs : foldMs) * this.#opened.value;
    return this.#opened.animateTo(0, { durationMs, curve: linear });
  }

  /** The window has another size, and the card another place. */
  moveCard(card: Box | undefined): void {
    if (card) this.#card = card;
    this.#drawSoon();
  }

  dispose(): void {
    this.#opened.dispose();
    this.#revealed.dispose();
  }

  #begin(way: Way, card: Box | undefined): void {
    this.#turn = {
      pose: this.#pose,
      fades: Object.fromEntries(layerKinds.map((kind) => [kind, this.#fade(kind)])),
      opened: this.#opened.value,
    };
    this.#way = way;
    this.#card = card;
  }

  /** The share of the present way that lies behind. */
  get #share(): number {
    const { opened } = this.#turn;
    const now = this.#opened.value;
    if (this.#way === 'folding') return opened <= 0 ? 1 : clamp((opened - now) / opened, 0, 1);
    return opened >= 1 ? 1 : clamp((now - opened) / (1 - opened), 0, 1);
  }

  get #pose(): SignCardPose {
    const { pose } = this.#turn;
    if (this.#way === 'folding') return signCardPoseClosing(pose, this.#share);
    if (this.#way === 'returning') return signCardPoseReturning(pose, this.#share);
    return signCardPoseOpening(this.#opened.value * unfoldMs);
  }

  /** How much of a layer is left while the paper folds. */
  #fade(kind: PaperLayerKind): number {
    const { startMs, lengthMs } = entrances[kind].fade;
    const { [kind]: fade = 1 } = this.#turn.fades;
    if (this.#way === 'folding')
      return fade * (1 - leave(during(this.#share * foldMs, startMs, lengthMs)));
    return this.#way === 'returning' ? lerp(fade, 1, this.#share) : 1;
  }

  readonly #drawSoon = (): void => {
    drawThisFrame(this.#draw);
  };

  readonly #draw = (): void => {
    const parts = this.#parts;
    if (!parts) return;
    const isOpen = this.#opened.value === 1 && this.#revealed.value === 1;
    parts.frame.toggleAttribute('data-moving', !isOpen);
    if (prefersReducedMotion() || !this.#card) this.#drawStill(parts);
    else this.#drawCard(parts, this.#card);
    this.#drawLayers(isOpen);
    if (!this.#hasPulsed && this.#way !== 'folding' && this.#revealed.value * revealMs >= pulseMs) {
      this.#hasPulsed = true;
      if (!prefersReducedMotion()) this.#pulse();
    }
  };

  #drawStill({ frame, ground, page, face }: PaperParts): void {
    frame.style.opacity = `${this.#opened.value}`;
    ground.style.cssText = '';
    page.style.clipPath = '';
    face.style.opacity = '0';
  }

  #drawCard({ frame, ground, page, face }: PaperParts, card: Box): void {
    const { morph, cornerScale, shadowScale, faceOpacity, paperMix } = this.#pose;
    frame.style.opacity = '';
    face.style.opacity = `${faceOpacity}`;
    if (morph === 1) {
      ground.style.cssText = '';
      page.style.clipPath = '';
      return;
    }
    const { offsetWidth, offsetHeight } = frame;
    const left = lerp(card.left, 0, morph);
    const top = lerp(card.top, 0, morph);
    const width = lerp(card.width, offsetWidth, morph);
    const height = lerp(card.height, offsetHeight, morph);
    const scale = card.width / cardSize.width;
    const radius = cardRadius * scale * cornerScale;

    const [deep, near] = (this.#look.isDark ? [0.65, 0.4] : [0.22, 0.14]).map(
      (alpha) => alpha * shadowScale,
    );
    Object.assign(ground.style, {
      inset: '0 auto auto 0',
      width: `${width}px`,
      height: `${height}px`,
      transform: `translate(${left}px, ${top}px)`,
      borderRadius: `${radius}px`,
      background: cssColor(groundColor(paperMix, this.#look)),
      boxShadow:
        `0 ${30 * scale}px ${70 * scale}px rgb(0 0 0 / ${deep}),` +
        `0 ${4 * scale}px ${14 * scale}px rgb(0 0 0 / ${near})`,
    });
    const right = offsetWidth - left - width;
    const bottom = offsetHeight - top - height;
    page.style.clipPath = `inset(${top}px ${right}px ${bottom}px ${left}px round ${radius}px)`;
    const grown = width / cardSize.width;
    face.style.transform = `translate(${left}px, ${top}px) scale(${grown})`;
    face.style.clipPath = `inset(0 0 ${Math.max(0, cardSize.height - height / grown)}px round ${radius / grown}px)`;
  }

  #drawLayers(isOpen: boolean): void {
    if (isOpen) {
      for (const { style } of this.#layers.keys()) {
        style.opacity = '';
        style.translate = '';
      }
      return;
    }
    const isStill = prefersReducedMotion();
    const ms = this.#revealed.value * revealMs;
    const windowHeight = this.#parts?.frame.offsetHeight ?? 1;
    // All places are read before anything is written, or each would lay the page out anew.
    for (const [element, layer] of this.#layers) layer.top ??= element.getBoundingClientRect().top;
    for (const [{ style }, { kind, top = 0 }] of this.#layers) {
      const { startMs, lengthMs, rise, appearMs, sinks } = entrances[kind];
      const waitMs = kind === 'block' ? blocksMs * clamp(top / windowHeight, 0, 1) : 0;
      const shareAfter = (wholeMs: number) =>
        isStill ? 1 : easeOut(during(ms, startMs + waitMs, wholeMs));
      const fade = isStill ? 1 : this.#fade(kind);
      style.opacity = `${shareAfter(appearMs) * fade}`;
      style.translate = `0 ${(1 - shareAfter(lengthMs)) * rise + (1 - fade) * sinks}px`;
    }
  }
}
