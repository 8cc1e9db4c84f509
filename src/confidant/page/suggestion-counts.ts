import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import type { AskPick } from '#store/confidant/vocabulary.ts';

const names = { opening: 'askOpening', followUp: 'askFollowUp' } as const;

export const countTapped = (stats: TouchpointStats, kind: AskPick['kind']): void =>
  stats.countOutcome(names[kind], 'tapped');

/** Those of this run of the app, by the sign or the answer that they stand below. */
const offers = new Set<string>();

/** Counts suggestions that are seen, however often they are drawn, once. */
export function countOffer(stats: TouchpointStats, kind: AskPick['kind'], id: string): void {
  const offer = `${kind} ${id}`;
  if (offers.has(offer)) return;
  offers.add(offer);
  stats.countOutcome(names[kind], 'shown');
}
