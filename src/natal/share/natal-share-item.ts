/*
 * Describes a birth chart to the sharing service: file name, title, choices, and a draw function
 * that hands over to drawNatalCard.
 */
import type { ShareItem } from '#services/sharing/share-item.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { drawNatalCard } from './natal-share-card.ts';

/** What the calendar makes of a birth, as a picture. */
export const natalShareItem = (chart: NatalChart): ShareItem => ({
  kind: 'birth',
  fileName: () => 'tessavel-natal.png',
  title: (text) => text('natalShareDetails'),
  // Without a month pillar there is no choice to offer. The key must match the one that draw looks
  // for.
  options: (text) =>
    chart.monthPillar
      ? [
          {
            key: 'with-pillars',
            label: text('natalShareIncludePillars'),
            description: text('natalShareRevealsBirth'),
          },
        ]
      : [],
  faces: () => [],
  firstChoices: { on: new Set() },
  draw: async (text, { on }) => drawNatalCard(text, chart, { withPillars: on.has('with-pillars') }),
});
