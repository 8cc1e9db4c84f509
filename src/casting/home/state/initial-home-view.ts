import { clockBasis } from '#place/location/observer-basis.ts';
import { type CastInput, emptyCastInput } from './cast-input.ts';
import { methodIndexOf } from './cast-modes.ts';
import { momentSnapshotFor } from './cast-moment.ts';
import type { HomeServices } from './home-core.ts';
import { guidanceAt } from './home-day.ts';
import type { HomeView } from './home-view.ts';
import type { UnfinishedCast } from './unfinished-cast.ts';

/** Scene and place are those of the last cast. */
function initialInput({ settings, readings }: HomeServices): CastInput {
  const last = readings.current.newestOwnSigns(1)[0];
  const input = { ...emptyCastInput, scene: settings.defaultScene };
  if (!last?.input.place) return input;
  const { place: label, placeId: value } = last.input;
  return { ...input, place: { label, value, kind: 'manual' } };
}

export function initialHomeView(services: HomeServices, unfinished?: UnfinishedCast): HomeView {
  const { platform, settings } = services;
  const nowMs = platform.clock.now();
  return {
    methodIndex: unfinished ? Math.max(0, methodIndexOf(unfinished.method)) : 0,
    castInput: unfinished?.input ?? initialInput(services),
    momentSnapshot: momentSnapshotFor(nowMs, { settings, device: platform.zone, fix: undefined }),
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
