interface Departure {
  readonly number: number;
  readonly from: DOMRect;
  readonly atMs: number;
}

/** A page that takes longer to come shows its own lines. */
const patienceMs = 2500;

let departure: Departure | undefined;

function boundsOf(elements: readonly Element[]): DOMRect | undefined {
  const boxes = elements.map((element) => element.getBoundingClientRect());
  const [left, top] = [Math.min(...boxes.map((b) => b.left)), Math.min(...boxes.map((b) => b.top))];
  const right = Math.max(...boxes.map((b) => b.right));
  const bottom = Math.max(...boxes.map((b) => b.bottom));
  const isSeen = right > left && bottom > 0 && top < innerHeight;
  return isSeen ? new DOMRect(left, top, right - left, bottom - top) : undefined;
}

/** The lines of a hexagram leave from what shows them now, for the page that is about to open. */
export function departLines(number: number, elements: readonly Element[]): void {
  const from = boundsOf(elements);
  departure = from && { number, from, atMs: performance.now() };
}

/** Where the lines of this hexagram come from, if they are on their way; only one page gets them. */
export function arrivingLines(number: number): DOMRect | undefined {
  const { from, atMs, number: expected } = departure ?? {};
  departure = undefined;
  const isOnTime = atMs !== undefined && performance.now() - atMs < patienceMs;
  return isOnTime && expected === number ? from : undefined;
}
