import type { ConfidantClient } from '#store/confidant/confidant-client.ts';
import { useValue } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/** What carries the questions of whoever uses the app now. */
export const useConfidant = (): ConfidantClient =>
  useValue(useServices().accountScope.current).members.confidant;

/** Not everywhere may people ask. */
export const useOffersAsk = (): boolean => useValue(useServices().regionFeatures).ask;
