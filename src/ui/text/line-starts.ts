export interface Box {
  readonly top: number;
  readonly bottom: number;
}

export interface LineStart {
  readonly start: number;
  /** How far down the middle of the line is. */
  readonly middle: number;
}

const middleOf = ({ top, bottom }: Box): number => (top + bottom) / 2;

/** Where each line of a text begins. A browser only tells in which boxes characters lie. */
export function lineStarts(
  length: number,
  boxesOf: (start: number, end: number) => readonly Box[],
): readonly LineStart[] {
  const middles: number[] = [];
  for (const box of boxesOf(0, length)) {
    const middle = middleOf(box);
    const height = box.bottom - box.top;
    if (middles.length === 0 || middle > middles.at(-1)! + height / 3) middles.push(middle);
  }
  const middleAt = (index: number): number => {
    for (let at = index; at < length; at++) {
      // WebKit gives the first letter of a line an empty box more, at the end of the line before.
      const box = boxesOf(at, at + 1).at(-1);
      if (box) return middleOf(box);
    }
    return Number.POSITIVE_INFINITY;
  };
  let start = 0;
  return middles.map((middle, line) => {
    if (line === 0) return { start, middle };
    const boundary = (middles[line - 1]! + middle) / 2;
    let [low, high] = [start, length];
    const lookAt = (index: number) => {
      if (middleAt(index) > boundary) high = index;
      else low = index + 1;
    };
    // Lines are about alike, which spares half of the looks.
    const likely = start + Math.round(length / middles.length);
    for (const near of [likely - 6, likely + 6]) if (near > low && near < high) lookAt(near);
    while (low < high) lookAt((low + high) >> 1);
    start = low;
    return { start, middle };
  });
}
