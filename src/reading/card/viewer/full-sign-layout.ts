/*
 * Works out, from window size and padding alone, where the card, its actions and the note being
 * written go. A layout first decides on its form and on the pane that is free, then fits the card
 * into that, and hangs the action bar on the card. Places are in window pixels, and their scale
 * leads from the card's own units to them. The functions after the class cover the upright phone,
 * the keyboard and the two faces side by side.
 */
import { clamp } from '#base/numbers.ts';
import { paperCardWidth } from '#ui/icons/paper-painters.ts';
import {
  bodyRect,
  type DeviceLayout,
  type Edges,
  isLandscape,
  isWideLayout,
  paneDividerX,
  paneGap,
  type Rectangle,
  type Size,
  widthOf,
  windowSizeClassOf,
} from '#ui/layout/device-layout.ts';
import { cardHeight } from '../drawing/front-layout.ts';

export const cardSize: Size = { width: paperCardWidth, height: cardHeight };
/** For an element that is a card in its own units. */
export const cardBox = { inlineSize: cardSize.width, blockSize: cardSize.height } as const;
const ratio = cardSize.width / cardSize.height;
/**
 * A window lower than this takes the wide form even when it is narrow.
 */
const lowWindow = 480;

export interface CardPlace extends Size {
  readonly left: number;
  readonly top: number;
  readonly scale: number;
}

/**
 * Width alone sets height and scale, so the card keeps its proportions in every place made here.
 */
const placeOf = (left: number, top: number, width: number): CardPlace => ({
  left,
  top,
  width,
  height: width / ratio,
  scale: width / cardSize.width,
});

interface FullSignOptions {
  /** Opened from a list that stays in view beside it. */
  readonly besideList?: boolean;
  readonly paperIsOpen?: boolean;
}

/** Where the card and its actions go in a window. */
export class FullSignLayout {
  readonly device: DeviceLayout;
  readonly #besideList: boolean;
  readonly #paperIsOpen: boolean;

  constructor(
    device: DeviceLayout,
    { besideList = false, paperIsOpen = false }: FullSignOptions = {},
  ) {
    this.device = device;
    this.#besideList = besideList;
    this.#paperIsOpen = paperIsOpen;
  }

  get isWideLandscape(): boolean {
    return isWideLayout(this.device) && isLandscape(this.device);
  }

  /** Both faces stand side by side on a page that scrolls. */
  get usesWideForm(): boolean {
    return this.isWideLandscape || this.device.size.height < lowWindow;
  }

  /** The actions stand beside the card, in a column. */
  get isSideBySide(): boolean {
    return (
      windowSizeClassOf(this.device) === 'compactSquat' ||
      (this.isWideLandscape && this.device.size.height < 700)
    );
  }

  /**
   * With a divider at 500 and a gap of 24, an open paper leaves the card the side up to 488, and a
   * list leaves it the side from 512. The paper wins when both are set. Without panes or a divider
   * it is the whole window, padding included.
   */
  get paneRect(): Rectangle {
    const { width, height } = this.device.size;
    const whole = { left: 0, top: 0, right: width, bottom: height };
    const split = paneDividerX(this.device);
    const hasPanes = this.isWideLandscape && (this.#besideList || this.#paperIsOpen);
    if (!hasPanes || split === undefined) return whole;
    const body = bodyRect(this.device);
    const half = paneGap(this.device) / 2;
    return this.#paperIsOpen
      ? { ...body, right: clamp(split - half, body.left, body.right) }
      : { ...body, left: clamp(split + half, body.left, body.right) };
  }

  get contentRect(): Rectangle {
    const hasPanes = this.isWideLandscape && (this.#besideList || this.#paperIsOpen);
    return hasPanes ? this.paneRect : bodyRect(this.device);
  }

  get cardRect(): CardPlace {
    const { contentRect, device, isSideBySide } = this;
    const { padding, size } = device;
    const top = Math.max(padding.top, 20) + 46;
    const bottom = Math.max(padding.bottom, 16);
    // Room kept below the card: 124 and the 8 taken off next make 132, which is the gap of 60 and
    // the bar of 72 in actionBarRect. A window 800 high without padding leaves 800 - 66 - 124 - 16
    // - 8 = 586.
    const bar = this.#paperIsOpen || isSideBySide ? 52 : 124;
    const height = Math.max(1, size.height - top - bar - bottom - 8);
    const width = Math.min(widthOf(contentRect) - 68, height * ratio, cardSize.width * 1.15);
    const besideBar =
      isSideBySide && windowSizeClassOf(device) !== 'compactSquat' && !this.#paperIsOpen;
    // The column is 56 wide and stands 14 from the card. Taking off 70 moves the card left by 35,
    // which centres the two together.
    const shift = besideBar ? 70 : 0;
    return placeOf(contentRect.left + (widthOf(contentRect) - width - shift) / 2, top, width);
  }

  get actionBarRect(): Rectangle {
    const { cardRect: card, contentRect, device } = this;
    const column = (left: number, top: number) => ({
      left,
      top,
      right: left + 56,
      bottom: top + 358,
    });
    const middle = card.top + (card.height - 358) / 2;
    if (windowSizeClassOf(device) === 'compactSquat') {
      const { left, right } = device.padding;
      // The column goes to the side with the larger padding, the left one on a tie, centred in a
      // strip at least 64 wide.
      const x =
        right > left
          ? bodyRect(device).right + (Math.max(64, right) - 56) / 2
          : (Math.max(64, left) - 56) / 2;
      return column(x, Math.max(165, middle));
    }
    if (this.isSideBySide) return column(card.left + card.width + 14, middle);
    const top = card.top + card.height + 60;
    return { left: contentRect.left, right: contentRect.right, top, bottom: top + 72 };
  }
}

/** The card on a phone held upright; in other windows see `FullSignLayout.cardRect`. */
export function fullSignCardGeometry(layout: FullSignLayout): CardPlace {
  const { device } = layout;
  if (windowSizeClassOf(device) !== 'compact') return layout.cardRect;
  const { size, padding } = device;
  const top = Math.max(padding.top, 20) + 46;
  // The same 132 below the card, as 14 + 38 + 72 + 8. A window 844 high with padding of 47 and 34
  // leaves 844 - 93 - 132 - 34 = 585.
  const room = size.height - top - 14 - 38 - 72 - Math.max(padding.bottom, 16) - 8;
  const width = Math.min(size.width - 68, Math.max(1, room) * ratio);
  return placeOf((size.width - width) / 2, top, width);
}

export interface NotePlace extends CardPlace {
  /** In the card's own units: it is cut shorter above the keyboard. */
  readonly designHeight: number;
}

/** The card while its note is written above a keyboard of that height. */
export function noteModeCardGeometry(
  { size, padding }: { readonly size: Size; readonly padding: Edges },
  normal: CardPlace,
  keyboardHeight: number,
): NotePlace {
  const top = Math.max(padding.top, 20) + 12;
  const scale = normal.scale * 0.94;
  // The space above the keyboard is turned into card units before it is limited. With 844 high, a
  // keyboard of 300, padding of 47 and a scale of 0.94, 469 pixels become about 499 units. The
  // card keeps at least 320, even where less is free.
  const designHeight = clamp(
    (size.height - keyboardHeight - top - 16) / scale,
    320,
    cardSize.height,
  );
  const width = cardSize.width * scale;
  return {
    left: (size.width - width) / 2,
    top,
    width,
    height: designHeight * scale,
    scale,
    designHeight,
  };
}

/** How wide the cards stand when both faces lie side by side. */
export function wideCardWidth(
  layout: FullSignLayout,
  { width, height }: Size,
  barHeight: number,
): number {
  const { padding } = layout.device;
  const widest = Math.min(360, (width - 104) / 2);
  // In a low window the height is left out, as the page scrolls there; a width of 800 gives 348
  // for each card.
  if (layout.device.size.height < lowWindow) return Math.max(1, widest);
  const top = Math.max(padding.top, 20) + 48;
  const room = height - top - Math.max(padding.bottom, 20) - 24 - barHeight;
  return Math.max(1, Math.min(widest, Math.max(1, room) * ratio));
}
