import type { AmbientSky } from '#calendar/ambient-sky.ts';
import type { MomentSnapshot } from '#calendar/moment.ts';
import type { Guidance } from '#guidance/guidance-engine.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import type { ObserverBasis } from '#place/location/observer-basis.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { CoinPhase } from '../coins/coin-phases.ts';
import type { CastInput } from './cast-input.ts';
import { type CastModeSpec, castModes } from './cast-modes.ts';

/** What the panel shows: the day, the page of the chosen method, or facts about the moment. */
export type PanelMode = 'today' | 'method' | 'fact';
export type PanelStage = 'small' | 'mid' | 'full' | 'method' | 'fact';
/** Which steps a method's page has room for between the lower edge and the plate. */
export type MethodPanelFit = 'none' | 'merged' | 'noLarge';
export type FactKind = 'pillars' | 'term';
export type DetailKey = `method:${string}` | `fact:${FactKind}`;

export const factOf = (key: DetailKey) => key.slice('fact:'.length) as FactKind;

/** The corner of the plate that opens its page. */
export const cornerOfFact = { pillars: 'left', term: 'right' } as const;

/** The control that a sign was opened with; its slip flies from there to the card. */
export type ResultEntrance = 'button' | 'none' | 'pill' | 'plate' | 'recent';

/** What the card under the plate tells of the day. */
export interface HomeGuidance extends Guidance {
  readonly todaySign: SignResult | undefined;
}

/** The home screen as it is at the moment, but for what moves: that is in animated values. */
export interface HomeView {
  /** A place in `castModes`. */
  readonly methodIndex: number;
  readonly castInput: CastInput;
  /** The moment that a cast would be for. */
  readonly momentSnapshot: MomentSnapshot;
  /** The sky whose light falls on the screen, if any may. */
  readonly ambientSky: AmbientSky | undefined;

  readonly mode: PanelMode;
  /** 0 small, 1 mid, 2 full, while the mode is "today". */
  readonly panelSize: 0 | 1 | 2;
  /** The page over the panel; it stays until it has left the screen. */
  readonly detailKey: DetailKey | undefined;
  /** The step of that page that was last asked for, 0 to 2. */
  readonly stepIndex: number;
  readonly methodPanelFit: MethodPanelFit;

  /** A cast is under way. */
  readonly busy: boolean;
  /** The sign's view is open over the home screen, or on its way there or back. */
  readonly resultOpening: boolean;
  readonly resultEntrance: ResultEntrance;
  readonly openingSignId: string | undefined;
  /** Its cast was asked for and waits for the plate to turn. */
  readonly pendingCastMethod: string | undefined;

  readonly guidance: HomeGuidance;
  /** Shown in place of `guidance` from the beginning of a cast until its sign is closed. */
  readonly frozenGuidance: HomeGuidance | undefined;

  /** The coins' own scene is on the plate, which meanwhile can't be turned. */
  readonly coinStageActive: boolean;
  readonly coinPhase: CoinPhase;
  readonly coinsInHand: boolean;
  /** The sign that was cast from the six lines that still lie there. */
  readonly coinsResultSign: SignResult | undefined;
  /** Six lines gather on the plate; the cast follows by itself. */
  readonly tossHoldsStage: boolean;
  /** The phone was shaken, so nobody needs to be told. */
  readonly hasShaken: boolean;

  readonly observerBasis: ObserverBasis;
  /** Whose solar time counts, while that is wanted. */
  readonly observerFix: LocationFix | undefined;
  readonly ambientHintShowing: boolean;
  /** As its words have come out. */
  readonly placeHintHeight: number;
}

export const castModeOf = ({ methodIndex }: Pick<HomeView, 'methodIndex'>): CastModeSpec =>
  castModes[methodIndex]!;

export const panelStageOf = ({ mode, panelSize }: HomeView): PanelStage =>
  mode === 'today' ? (['small', 'mid', 'full'] as const)[panelSize] : mode;

/** Asked for, gathering its lines or being made: from here on, a sign comes by itself. */
export const isCastUnderWay = ({ pendingCastMethod, tossHoldsStage, busy }: HomeView): boolean =>
  pendingCastMethod !== undefined || tossHoldsStage || busy;

export const isPanelAtMethodOrFact = ({ mode }: HomeView): boolean => mode !== 'today';

export const isMethodPageOpen = (view: HomeView): boolean =>
  view.mode === 'method' && view.detailKey === `method:${castModeOf(view).key}`;
