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

/** The same for a method as signs are kept with; none for one that this version doesn't know. */
export const keptMethodLabel = (text: Text, methodKind: string): string | undefined =>
  Object.hasOwn(labels, methodKind) ? castMethodLabel(text, methodKind as CastMethod) : undefined;
