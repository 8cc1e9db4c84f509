/** Something written on a ring, so wide around its middle, which lies at a day. */
interface RingMark<Name> {
  readonly name: Name;
  readonly day: number;
  readonly width: number;
}

interface Ring {
  readonly days: number;
  readonly pixelsPerDay: number;
  /** The least that lies between two marks, in pixels. */
  readonly gap: number;
}

/** Finds out what can stand on a ring without touching. */
export class RingRoom<Name> {
  readonly #ring: Ring;
  readonly #marks: RingMark<Name>[] = [];

  constructor(ring: Ring) {
    this.#ring = ring;
  }

  get names(): ReadonlySet<Name> {
    return new Set(this.#marks.map(({ name }) => name));
  }

  hasRoomFor(...marks: readonly RingMark<Name>[]): boolean {
    return marks.every((mark, place) =>
      [...this.#marks, ...marks.slice(place + 1)].every((other) => !this.#touch(mark, other)),
    );
  }

  /** All of them or none; tells whether they are there. */
  place(...marks: readonly RingMark<Name>[]): boolean {
    const isFree = this.hasRoomFor(...marks);
    if (isFree) this.#marks.push(...marks);
    return isFree;
  }

  #touch(a: RingMark<Name>, b: RingMark<Name>): boolean {
    const { days, pixelsPerDay, gap } = this.#ring;
    const way = Math.abs(a.day - b.day) % days;
    return Math.min(way, days - way) * pixelsPerDay < (a.width + b.width) / 2 + gap;
  }
}
