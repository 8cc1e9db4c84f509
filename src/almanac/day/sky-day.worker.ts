/*
 * Exposes computeSkyDay through Comlink, so it can be called from outside this worker.
 */
import { expose } from 'comlink';
import { computeSkyDay } from '#calendar/sky-day.ts';

export type SkyDayComputer = typeof computeSkyDay;

expose(computeSkyDay);
