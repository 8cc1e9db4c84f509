import { floorMod } from '#base/numbers.ts';

type Share = number;

interface TermMotif {
  readonly name: string;
  /** Where the light of the picture comes from. */
  readonly light: readonly [x: Share, y: Share];
  /** A second, fainter drawing of the same thing, so far from the middle and so large. */
  readonly echo?: readonly [x: Share, y: Share, size: Share] | undefined;
}

const motif = <Name extends string>(
  name: Name,
  light: TermMotif['light'],
  echo?: TermMotif['echo'],
) => ({ name, light, echo });

/** One for each solar term, in their order. */
const termMotifs = [
  motif('芽', [0.5, 0.3], [0.34, 0.1, 0.6]),
  motif('雨', [0.5, 0.8]),
  motif('雷', [0.6, 0.1]),
  motif('燕', [0.5, 0.4], [0.42, -0.18, 0.55]),
  motif('柳', [0.5, 0.1], [0, 0.1, 0.8]),
  motif('茶', [0.5, 0.1], [-0.34, 0.08, 0.6]),
  motif('荷', [0.5, 0.4], [0.36, -0.2, 0.5]),
  motif('麦穗', [0.5, 0.2], [0.36, 0.08, 0.6]),
  motif('秧', [0.5, 0.66], [0, -0.3, 0.7]),
  motif('日', [0.5, 0.5]),
  motif('虫', [0.5, 0.55], [0.32, -0.16, 0.45]),
  motif('萤', [0.74, 0.3]),
  motif('桐叶', [0.5, 0.46], [-0.32, 0.2, 0.5]),
  motif('稻', [0.7, 0.2], [-0.36, 0.1, 0.6]),
  motif('露', [0.74, 0.36], [-0.3, 0.14, 0.5]),
  motif('桂', [0.55, 0.45], [-0.3, -0.2, 0.55]),
  motif('菊', [0.5, 0.46], [0.34, 0.12, 0.5]),
  motif('霜', [0.5, 0.45], [0.32, 0.16, 0.5]),
  motif('冰纹', [0.5, 0.55]),
  motif('雪', [0.5, 0.5], [-0.34, 0.3, 0.35]),
  motif('雪松', [0.5, 0.3], [-0.36, 0.12, 0.65]),
  motif('冬日', [0.5, 0.7]),
  motif('雁', [0.5, 0.3], [-0.3, 0.12, 0.5]),
  motif('冰凌', [0.5, 0.2], [0, 0.04, 0.9]),
] as const;

export type MotifName = (typeof termMotifs)[number]['name'];

/** Counts round the year: 24 is 立春 again. */
export const motifOfTerm = (termIndex: number): TermMotif & { readonly name: MotifName } =>
  termMotifs[floorMod(termIndex, 24)]!;
