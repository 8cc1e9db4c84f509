/*
 * Gives the home screen the state it starts from, either afresh or continuing a cast that was
 * interrupted. The method and its input are settled first, because the moment shown is worked out
 * from both.
 */
import { clockBasis } from '#place/location/observer-basis.ts';
import { type CastInput, emptyCastInput } from './cast-input.ts';
import { castModes, methodIndexOf } from './cast-modes.ts';
import { chosenTimeOf, momentSnapshotFor } from './cast-moment.ts';
import type { HomeServices } from './home-core.ts';
import { guidanceAt } from './home-day.ts';
import type { HomeView } from './home-view.ts';
import { placeOfLastCast } from './place-of-last-cast.ts';
import type { UnfinishedCast } from './unfinished-cast.ts';

/**
 * Serves only where there is no unfinished cast; one that was taken up brings its own scene and
 * place.
 */
const initialInput = (services: HomeServices): CastInput => ({
  ...emptyCastInput,
  scene: services.settings.defaultScene,
  place: placeOfLastCast(services),
});

export function initialHomeView(services: HomeServices, unfinished?: UnfinishedCast): HomeView {
  const { platform, settings } = services;
  const nowMs = platform.clock.now();
  // A negative index, as for a method not found, becomes 0, so that the lookup in castModes below
  // has an entry.
  const methodIndex = unfinished ? Math.max(0, methodIndexOf(unfinished.method)) : 0;
  const castInput = unfinished?.input ?? initialInput(services);
  // A time chosen in the input goes before the present one. The guidance below keeps to nowMs
  // regardless.
  const castMs = chosenTimeOf(castInput, castModes[methodIndex]!.key) ?? nowMs;
  return {
    methodIndex,
    castInput,
    momentSnapshot: momentSnapshotFor(castMs, { settings, device: platform.zone, fix: undefined }),
    ambientSky: undefined,
    mode: 'today',
    panelSize: 0,
    detailKey: undefined,
    stepIndex: 1,
    methodPanelFit: 'none',
    busy: false,
    resultOpening: false,
    resultEntrance: 'plate',
    openingSignId: undefined,
    pendingCastMethod: undefined,
    guidance: guidanceAt(services, nowMs),
    frozenGuidance: undefined,
    coinStageActive: false,
    coinPhase: 'card',
    coinsInHand: false,
    coinsResultSign: undefined,
    tossHoldsStage: false,
    hasShaken: false,
    observerBasis: clockBasis,
    observerFix: undefined,
    ambientHintShowing: false,
    placeHintHeight: 0,
  };
}
