import type { SceneClock } from '../dial/scene-clock.ts';
import type { NatalDraft } from '../natal-draft.ts';

/** The birth on the edit page, and what the page opens to change it. */
export interface EditedBirth {
  readonly clock: SceneClock;
  readonly draft: NatalDraft;
  readonly pickCity: () => Promise<void>;
  readonly pickZone: () => Promise<void>;
}
