import type { HomeCoins } from '../coins/home-coins.ts';
import { isCastInputComplete } from '../state/cast-input.ts';
import type { HomeCore } from '../state/home-core.ts';
import { isTodayCoveredByDaily } from '../state/home-day.ts';
import type { HomePanel } from '../state/home-panel.ts';
import { castModeOf, type HomeView, isMethodPageOpen } from '../state/home-view.ts';
import type { WaitingCast } from './waiting-cast.ts';

interface CastGateParts {
  readonly core: HomeCore;
  readonly panel: HomePanel;
  readonly coins: () => HomeCoins;
  readonly waiting: WaitingCast;
  readonly castCurrentMethod: (options: { readonly withCue: boolean }) => void;
}

type Verdict = 'cast' | 'pageFirst' | 'refused';

/** Whether the chosen method can't be cast from where the user is. */
function methodNeedsPage(view: HomeView, isDailyDrawn: boolean): boolean {
  const { key, needsPage, needsCompleteInput } = castModeOf(view);
  const isOpen = isMethodPageOpen(view) || view.pendingCastMethod === key;
  return (
    (needsPage && !isOpen) ||
    (needsCompleteInput && !isCastInputComplete(view.castInput, key)) ||
    (key === 'daily' && isDailyDrawn) ||
    (key === 'coins' && view.coinsResultSign !== undefined)
  );
}

/** Every way to cast leads through here: buttons, keys, plate, coins and links. */
export class CastGate {
  readonly #parts: CastGateParts;

  constructor(parts: CastGateParts) {
    this.#parts = parts;
  }

  #judge(): Verdict {
    const { core, coins } = this.#parts;
    if (core.now.busy || core.now.resultOpening) return 'refused';
    const { key } = core.method;
    const isDailyDrawn = key === 'daily' && isTodayCoveredByDaily(core.services);
    // After a draw its session is done, and another attempt is a new one.
    core.selectCastMethod({ restart: isDailyDrawn });
    if (isDailyDrawn) core.session.log('blocked', 0, 'already_cast');
    if (key === 'coins' && (coins().toss.isAnimating || core.now.tossHoldsStage)) return 'refused';
    return methodNeedsPage(core.now, isDailyDrawn) ? 'pageFirst' : 'cast';
  }

  /** Judges, and shows the page on which something is missing. */
  #passes(): boolean {
    const verdict = this.#judge();
    if (verdict === 'pageFirst' && !isMethodPageOpen(this.#parts.core.now)) this.openMethodPage();
    return verdict === 'cast';
  }

  /** Casts at once, or shows what is missing; true when a cast has begun. */
  tryStartCast({ withCue = false } = {}): boolean {
    const { waiting, castCurrentMethod } = this.#parts;
    const passes = this.#passes();
    if (!passes) waiting.callOff();
    waiting.end();
    if (passes) castCurrentMethod({ withCue });
    return passes;
  }

  /** The plate may be charged. */
  mayStartSpin(): boolean {
    return this.#passes();
  }

  /** For buttons: the plate comes into view, turns by itself, and casts. */
  startCastFromPlate(): void {
    if (this.#passes()) this.#parts.waiting.begin();
  }

  openMethodPage(): void {
    const { core, panel } = this.#parts;
    const { key } = core.method;
    core.selectCastMethod();
    panel.openPage(`method:${key}`, panel.methodTier(key));
  }
}
