import { latestCastFirst } from '#days/sign-time.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

const mostRelated = 2;

/** How much two signs have in common, from 0 to 3. */
function kinship({ reading: own }: SignResult, { reading: other }: SignResult): number {
  const [primary, changed] = [own.primary.number, own.changed?.number];
  const [otherPrimary, otherChanged] = [other.primary.number, other.changed?.number];
  if (primary === otherPrimary) return changed === otherChanged ? 3 : 2;
  const isTurnedAround = changed === otherPrimary || otherChanged === primary;
  const leadsAlike = changed !== undefined && changed === otherChanged;
  return isTurnedAround || leadsAlike ? 1 : 0;
}

/** Earlier signs with the same hexagrams: the closest first, and of equals the latest. */
export function relatedSignsFor(
  sign: SignResult,
  candidates: readonly SignResult[],
): readonly SignResult[] {
  return latestCastFirst(candidates.filter(({ id }) => id !== sign.id))
    .map((other) => ({ other, closeness: kinship(sign, other) }))
    .filter(({ closeness }) => closeness > 0)
    .sort((a, b) => b.closeness - a.closeness)
    .slice(0, mostRelated)
    .map(({ other }) => other);
}
