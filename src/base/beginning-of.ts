/** Of groups in their order, those with the first so many items; the last of them may be cut. */
export function beginningOf<Group, Item>(
  groups: readonly Group[],
  itemsOf: (group: Group) => readonly Item[],
  count: number,
): readonly { readonly group: Group; readonly items: readonly Item[] }[] {
  let left = count;
  return groups.flatMap((group) => {
    const items = itemsOf(group).slice(0, left);
    left -= items.length;
    return items.length > 0 ? { group, items } : [];
  });
}
