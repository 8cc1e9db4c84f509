import type { SignResult } from '#signs/engine/sign-result.ts';

/** The signs beside one in its row, and to which side each gives way: -1 is where reading begins. */
export function neighbourOffsets(
  signs: readonly Pick<SignResult, 'id'>[],
  signId: string,
  perRow: number,
): ReadonlyMap<string, -1 | 1> {
  const offsets = new Map<string, -1 | 1>();
  const index = signs.findIndex(({ id }) => id === signId);
  if (index < 0) return offsets;
  const column = index % perRow;
  const before = column > 0 && signs[index - 1];
  const after = column < perRow - 1 && signs[index + 1];
  if (before) offsets.set(before.id, -1);
  if (after) offsets.set(after.id, 1);
  return offsets;
}
