/*
 * Chooses up to two small actions for a hexagram out of the built-in action rows. The rows are
 * filtered and put in an order that depends on the hexagram's number, then its themes take turns
 * picking from them.
 */
import { fnv1aUtf16 } from '#base/fnv1a.ts';
import { builtinActionRows } from '#signs/engine/builtin-actions.data.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';

export interface Practice {
  readonly id: string;
  /** In Chinese. */
  readonly text: string;
}

/** One small thing to do for each of the hexagram's themes, the same on every day. */
export function pickHexagramPractices({ number, themes }: HexagramEntry): readonly Practice[] {
  // Rows that need something or hold a placeholder brace are left out, since there is no cast sign
  // to fill them from. Hashing number and id gives each hexagram its own fixed order with no
  // stored state.
  const candidates = builtinActionRows
    .filter(([, , , needs, text]) => needs.length === 0 && !text.includes('{'))
    .map(([id, , intents, , text]) => ({
      id,
      intents,
      text,
      order: fnv1aUtf16(`atlas|${number}|${id}`),
    }))
    .sort((a, b) => a.order - b.order);
  const picked = new Set<Practice>();
  // A row with two intents may fit two themes, so one already picked is passed over. A theme that
  // nothing fits adds nothing.
  for (const theme of themes) {
    const fitting = candidates.find((each) => each.intents.includes(theme) && !picked.has(each));
    if (fitting) picked.add(fitting);
  }
  return [...picked].slice(0, 2);
}
