/*
 * Carries a card between the slip on the page below and its resting place, in either direction.
 * Starting a flight hides the slip and puts a sheet into the viewer, holding the drawn face and,
 * if the slip has content, a copy of it. Whoever runs the flight then draws it at any opening
 * between 0 and 1, and has to end it, or the slip stays hidden.
 */
import { lerp, shareBetween } from '#base/numbers.ts';
import { cssColor, mixColors } from '#ui/color/color.ts';
import { flight, pressDown, soak } from '#ui/motion/curves.ts';
import { cardColors } from '../drawing/card-styles.ts';
import { cardSize } from './full-sign-layout.ts';
import styles from './full-sign-view.module.css';
import { copyOfSlip, hasContent, shownOpacityOf, visibleSlipOf } from './sign-slips.ts';

interface Rect {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

interface FlightParts {
  readonly viewer: HTMLElement;
  readonly signId: string;
  /** The face that lands, drawn for the size in which it rests. */
  readonly face: HTMLCanvasElement;
  readonly dark: boolean;
}

const slipPaper = 0xfff8f3e9;

/** A copy of a card on its way between a slip and its place in the viewer. */
export class CardFlight {
  readonly #parts: FlightParts;
  readonly #sheet = document.createElement('div');
  readonly #copy: HTMLElement | undefined;
  readonly #copySize: Rect;
  readonly #radius: number;
  readonly #slipOpacity: number;
  #slip: HTMLElement;

  /** None when the sign can't be seen on the page below. */
  static begin(parts: FlightParts): CardFlight | undefined {
    const slip = visibleSlipOf(parts.signId, parts.viewer);
    return slip && new CardFlight(parts, slip);
  }

  private constructor(parts: FlightParts, slip: HTMLElement) {
    this.#parts = parts;
    this.#slip = slip;
    // Size, radius, opacity and copy are all taken before the slip is hidden further down. The
    // size also serves later, should the slip vanish.
    this.#copySize = slip.getBoundingClientRect();
    // A radius of "8px" gives 8; one that can't be read, or is 0, gives 3.
    this.#radius = Number.parseFloat(getComputedStyle(slip).borderTopLeftRadius) || 3;
    this.#slipOpacity = shownOpacityOf(slip);
    this.#sheet.className = styles.flight!;
    this.#sheet.dataset.testid = 'sign-hero-shuttle';
    parts.face.className = styles.flightFace!;
    this.#sheet.append(parts.face);
    if (hasContent(slip)) {
      this.#copy = copyOfSlip(slip);
      this.#copy.classList.add(styles.flightSlip!);
      this.#sheet.append(this.#copy);
    }
    slip.style.opacity = '0';
    parts.viewer.append(this.#sheet);
  }

  get element(): HTMLElement {
    return this.#sheet;
  }

  /** The page below may have scrolled, or built itself anew, in the meantime. */
  #slipRect(): Rect {
    if (!this.#slip.isConnected) {
      const other = visibleSlipOf(this.#parts.signId, this.#parts.viewer);
      if (other) {
        other.style.opacity = '0';
        this.#slip = other;
      }
    }
    const rect = this.#slip.getBoundingClientRect();
    // A slip that has left the page measures zero, so the card flies to the size and place the
    // slip had at the start.
    return rect.width > 0 ? rect : this.#copySize;
  }

  /** From 0, at the slip, to 1, where the card rests. */
  draw(opening: number, card: Rect): void {
    const way = flight(opening);
    const from = this.#slipRect();
    // Both rectangles are in window coordinates, while the sheet is placed inside the viewer, so
    // the viewer's own corner is taken off.
    const viewer = this.#parts.viewer.getBoundingClientRect();
    const left = lerp(from.left, card.left, way) - viewer.left;
    const top = lerp(from.top, card.top, way) - viewer.top;
    const width = lerp(from.width, card.width, way);
    const height = lerp(from.height, card.height, way);
    const scale = width / cardSize.width;
    const isFull = this.#copy !== undefined;
    const { style } = this.#sheet;
    style.width = `${width}px`;
    style.height = `${height}px`;
    style.transform = `translate(${left}px, ${top}px)`;
    style.borderRadius = `${lerp(this.#radius, 6 * scale, way)}px`;
    const paper = mixColors(slipPaper, cardColors.paper, way);
    const appears = soak(shareBetween(0, isFull ? 0.45 : 0.3, way));
    style.background = cssColor(paper);
    style.opacity = `${isFull ? lerp(this.#slipOpacity, 1, shareBetween(0, 0.3, way)) : appears}`;
    style.border = isFull ? 'none' : `1px solid rgb(165 68 54 / ${0.45 * (1 - way)})`;
    const [deep, near] = this.#parts.dark ? [0.65, 0.4] : [0.22, 0.14];
    style.boxShadow =
      `0 ${30 * scale}px ${70 * scale}px rgb(0 0 0 / ${deep * way * (9 / 13)}),` +
      `0 ${4 * scale}px ${14 * scale}px rgb(0 0 0 / ${near * way})`;
    // Over a copy the face waits until 0.3 of the way, while the copy fades between 0.1 and 0.55,
    // so the two overlap and the sheet is not blank in between.
    this.#parts.face.style.opacity = `${isFull ? pressDown(shareBetween(0.3, 1, way)) : pressDown(way)}`;
    if (!this.#copy) return;
    this.#copy.style.opacity = `${1 - shareBetween(0.1, 0.55, way)}`;
    // The copy keeps its first size and is stretched by a transform, so its text doesn't wrap
    // anew: a slip 40 wide on a sheet 190 wide is scaled by 4.75.
    this.#copy.style.width = `${this.#copySize.width}px`;
    this.#copy.style.height = `${this.#copySize.height}px`;
    this.#copy.style.transform = `scale(${width / this.#copySize.width}, ${height / this.#copySize.height})`;
  }

  /**
   * The slip shown again is the one last found, which may not be the one that the flight began
   * with.
   */
  end(): void {
    this.#sheet.remove();
    this.#slip.style.opacity = '';
  }
}
