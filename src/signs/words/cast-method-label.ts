import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';

const labels: Readonly<Record<CastMethod, FixedMessageKey>> = {
  time: 'castMethodTime',
  text: 'castMethodText',
  dial: 'castMethodDial',
  daily: 'castMethodDaily',
  coins: 'castMethodCoins',
  observed: 'castMethodObserved',
  numbers: 'castMethodNumbers',
};

export const castMethodLabel = (text: Text, method: CastMethod): string => text(labels[method]);
