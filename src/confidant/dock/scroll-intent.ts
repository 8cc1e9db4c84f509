const pixelsDown = 24;
const pixelsUp = 12;

/** What a reader's scrolling says: down through a text they read, up they look for something. */
export class ScrollIntent {
  #way = 0;

  /** Whether the dock is to be narrow now; nothing while that isn't clear. */
  take(pixels: number): boolean | undefined {
    this.#way = Math.sign(pixels) === Math.sign(this.#way) ? this.#way + pixels : pixels;
    if (this.#way > pixelsDown) return true;
    if (this.#way >= -pixelsUp) return undefined;
    this.#way = -pixelsUp;
    return false;
  }

  reset(): void {
    this.#way = 0;
  }
}
